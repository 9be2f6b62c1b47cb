/**
 * Native date and time fields. "Now" is the server's time, never the phone's. Their values ("yyyy-MM-dd", "HH:mm")
 * compare correctly as text.
 */
import './fields.css';
import { ZNAlert } from '../../core/dialogs.ts';
import { check } from '../../core/forms.ts';
import { GetServerDateTime } from '../../core/globals.ts';
import { core } from '../../core/state.ts';
import { filled } from '../../core/text.ts';
import { GetParseMMDDYYYToDate } from './texts.ts';

/** Without a `max`, a date field takes years of six digits. */
export const LAST_DAY = '9999-12-31';

/** The server's date as a field value; empty until it is known. */
export function fnGetCurrentDateFromSrv(): string {
  return core.m_strServerDtTime.slice(0, 10).split('/').reverse().join('-');
}

/** The server's time of day as a field value; empty until it is known. */
export function fnGetCurrentTimeFromSrv(): string {
  return core.m_strServerDtTime.slice(11, 16);
}

/** Makes today the earliest date on offer. The values stay, as a form that edits a saved record needs. */
export function limitToToday(dateFields: readonly HTMLInputElement[]): void {
  for (const field of dateFields) field.min = fnGetCurrentDateFromSrv();
}

const m_strMinDateMsg = 'Please select a date on or after $MinDate$';

/**
 * Refuses a past date, which a keyboard can type despite the field's limit. The date of a saved record may stay: the
 * field's `defaultValue`.
 */
export function checkNotPast(field: HTMLInputElement): boolean {
  const today = fnGetCurrentDateFromSrv();
  const isPast = field.value !== '' && field.value !== field.defaultValue && field.value < today;
  return check(field, !isPast, filled(m_strMinDateMsg, { MinDate: GetParseMMDDYYYToDate(today) }));
}

/** Refuses a half-typed date or time, which would count as none. */
export function checkComplete(field: HTMLInputElement): boolean {
  return check(field, !field.validity.badInput, field.validationMessage);
}

/**
 * For a new form: fetches the server's time, limits the date fields to today and later, and fills the date and time
 * fields that are still empty. False, with nothing changed, when the time didn't arrive.
 */
export async function startAtServerTime(
  fields: readonly HTMLInputElement[],
  signal: AbortSignal,
): Promise<boolean> {
  if (!(await GetServerDateTime(signal))) return false;
  limitToToday(fields.filter(({ type }) => type === 'date'));
  for (const field of fields) {
    field.value ||= field.type === 'date' ? fnGetCurrentDateFromSrv() : fnGetCurrentTimeFromSrv();
  }
  return true;
}

type Period = Record<'fromDate' | 'fromTime' | 'toDate' | 'toTime', HTMLInputElement>;

/**
 * Checks what is picked. What is typed changes with each digit, so the form checks it at the end, with
 * `QR_CheckTimeValidation`.
 */
export function keepEndAfterStart(period: Period): void {
  for (const field of Object.values(period)) {
    let isTyped = false;
    field.addEventListener('keydown', () => (isTyped = true));
    field.addEventListener('pointerdown', () => (isTyped = false));
    field.addEventListener('change', () => isTyped || QR_CheckTimeValidation(period));
  }
}

/** Whether the period's end follows its start. Within one day, an earlier end time is reported and moved to the start time. */
export function QR_CheckTimeValidation({ fromDate, fromTime, toDate, toTime }: Period): boolean {
  // A saved time may carry seconds.
  const start = fromTime.value.slice(0, 5);
  if (fromDate.value !== toDate.value || !toTime.value || start <= toTime.value) return true;
  toTime.value = start;
  ZNAlert('End time must be greater than start time');
  return false;
}
