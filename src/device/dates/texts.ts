/** Conversions between the server's "dd/MM/yyyy HH:mm:ss", a date field's "yyyy-MM-dd" and the texts on screen. */
import { m_strMonths, ParseDDMMYYYToDate, twoDigits } from '../../core/dates.ts';

/** A date field's value as the server reads it: "2016-08-15" gives "15/08/2016". */
export function GetParseMMDDYYYToDate(fieldDate: string): string {
  return fieldDate.split('-').reverse().join('/');
}

/** An event's date: "2018-09-05", with or without a time, gives "05-09-2018". Empty when it can't be read. */
export function fnGetDateFormated(fieldDate: string): string {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)/.exec(fieldDate) ?? [];
  return year ? `${day}-${month}-${year}` : '';
}

/** A server date-time as "15 Aug 2016" or "15 Aug 2016 02:30 PM". A part that can't be read is left out. */
export function GetDateinStandardFormat(serverDateTime: string, form: 'date' | 'date and time'): string {
  const [date = '', time = ''] = serverDateTime.split(' ');
  const longDate = DateToStringInDDMMMYYYY(ParseDDMMYYYToDate(date));
  return form === 'date' ? longDate : `${longDate} ${GetTimein12Hr(time)}`.trim();
}

function DateToStringInDDMMMYYYY(date: Date | undefined): string {
  return date ? `${twoDigits(date.getDate())} ${m_strMonths[date.getMonth()]} ${date.getFullYear()}` : '';
}

/** The hour after midnight is written "00:05 AM". */
function GetTimein12Hr(time: string): string {
  const [, hourText, minutes] = /^(\d\d?):(\d\d)/.exec(time) ?? [];
  if (!hourText) return '';
  const hour = Number(hourText);
  return `${twoDigits(hour > 12 ? hour - 12 : hour)}:${minutes} ${hour < 12 ? 'AM' : 'PM'}`;
}

/** "14:05" as "2:05 PM", with its seconds if it has them. Any other text stays as it is. */
export function tConvert(time: string): string {
  const [, hours, rest] = /^([01]\d|2[0-3])((?::[0-5]\d){1,2})$/.exec(time) ?? [];
  if (!hours) return time;
  return `${Number(hours) % 12 || 12}${rest} ${Number(hours) < 12 ? 'AM' : 'PM'}`;
}

/** "05/03/2020" becomes "05-Mar-2020". A text of another form stays as it is. */
export function ConvertDDMMMYYYYFormat(date: string): string {
  const [day, month, year] = date.split('/');
  const monthName = m_strMonths[Number(month) - 1];
  return monthName && year ? `${day}-${monthName}-${year}` : date;
}
