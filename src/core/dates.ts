export const m_strMonths = [
  'Jan',
  'Feb',
  'Mar',
  'Apr',
  'May',
  'Jun',
  'Jul',
  'Aug',
  'Sep',
  'Oct',
  'Nov',
  'Dec',
];

/** Reads dd/MM/yyyy. A day that the calendar doesn't have, such as 31/02, is no date. */
export function ParseDDMMYYYToDate(text: string): Date | undefined {
  const [day = Number.NaN, month = Number.NaN, year = Number.NaN] = text.split('/').map(Number);
  const date = new Date(year, month - 1, day);
  const exists = date.getFullYear() === year && date.getMonth() === month - 1 && date.getDate() === day;
  return exists ? date : undefined;
}

/** A date as the lists show it: "05 Mar", and "05 Mar 16" when it isn't of this year. */
function GetDateWthFormat(date: Date | undefined): string {
  if (!date) return '';
  const day = twoDigits(date.getDate());
  const year = date.getFullYear();
  const yearPart = year === new Date().getFullYear() ? '' : ` ${String(year).slice(2)}`;
  return `${day} ${m_strMonths[date.getMonth()]}${yearPart}`;
}

/** The date of a row, from the server's "dd/MM/yyyy HH:mm:ss". Empty when there is none that can be read. */
export function listDate(serverDateTime: string | null | undefined): string {
  const [date = ''] = (serverDateTime ?? '').split(' ');
  return GetDateWthFormat(ParseDDMMYYYToDate(date));
}

export function twoDigits(number: number): string {
  return String(number).padStart(2, '0');
}
