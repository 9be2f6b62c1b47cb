/** Times as texts, in the server's time zone. */
import { m_strMonths, twoDigits } from '../src/core/dates.ts';

/** `dd/MM/yyyy HH:mm:ss`, the only form in which the app reads times. */
export function dateTime(time: Date | number): string {
  const date = new Date(time);
  const clock = [date.getHours(), date.getMinutes(), date.getSeconds()].map(twoDigits).join(':');
  return `${twoDigits(date.getDate())}/${twoDigits(date.getMonth() + 1)}/${date.getFullYear()} ${clock}`;
}

/** The day of a time as yyyy-MM-dd, the form of an event's dates. */
export function dayOf(time: Date | number): string {
  return dateTime(time).slice(0, 10).split('/').reverse().join('-');
}

/** "05 Aug 2016", for a field that the app shows as it is. */
export function shownDate(time: number): string {
  const date = new Date(time);
  return `${twoDigits(date.getDate())} ${m_strMonths[date.getMonth()]} ${date.getFullYear()}`;
}

/** "05 Aug 2016, 2:30 PM", likewise. */
export function shownTime(time: number): string {
  const date = new Date(time);
  const hours = date.getHours();
  return `${shownDate(time)}, ${hours % 12 || 12}:${twoDigits(date.getMinutes())} ${hours < 12 ? 'AM' : 'PM'}`;
}
