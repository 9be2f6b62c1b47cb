/** The "Daily Hindu Calendar" notice: the lunar day (tithi) at sunrise. */
import { html } from '../../src/core/markup.ts';
import type { Context } from '../method.ts';
import { DAY } from '../seeding/seeder.ts';
import { sendNotice } from './notices.ts';

/** 6 AM in India, as a time of the UTC day. */
const SUNRISE = DAY / 48;

const TITHIS = [
  ...['Pratipada', 'Dwitiya', 'Tritiya', 'Chaturthi', 'Panchami', 'Shashthi', 'Saptami'],
  ...['Ashtami', 'Navami', 'Dashami', 'Ekadashi', 'Dwadashi', 'Trayodashi', 'Chaturdashi'],
];

/** Sends today's notice, once. Days on which the server didn't run are skipped. */
export function sendDailyCalendar(context: Context): void {
  const { db, now } = context;
  const day = Math.floor((now.getTime() - SUNRISE) / DAY);
  if (db.prepare('SELECT 1 FROM calendarDays WHERE day = ?').get(day)) return;
  db.prepare('INSERT INTO calendarDays (day) VALUES (?)').run(day);
  const markup = html`<b>Daily Hindu Calendar</b><br>Today’s tithi: ${tithiAt(day * DAY + SUNRISE)}`;
  const readers = db.prepare<[], number>(
    "SELECT userId FROM noticePreferences WHERE name = 'TBD' AND wanted = 1",
  );
  for (const to of readers.pluck().all()) sendNotice(context, { to, markup });
}

/** A tithi is the time in which the moon gains 12° on the sun. */
export function tithiAt(time: number): string {
  const index = Math.floor((elongation(time) % 360) / 12);
  if (index === 14) return 'Purnima (full moon)';
  if (index === 29) return 'Amavasya (new moon)';
  return `${index < 15 ? 'Shukla' : 'Krishna'} Paksha ${TITHIS[index % 15]}`;
}

/** Degrees by which the moon is ahead of the sun: the mean angle and its largest periodic terms. */
function elongation(time: number): number {
  const days = (time - Date.UTC(2000, 0, 1, 12)) / DAY;
  const mean = 297.8502 + 12.19074912 * days;
  const sunAnomaly = 357.5291 + 0.98560028 * days;
  const moonAnomaly = 134.9634 + 13.06499295 * days;
  const sin = (degrees: number) => Math.sin((degrees * Math.PI) / 180);
  return (
    mean +
    6.289 * sin(moonAnomaly) -
    2.1 * sin(sunAnomaly) +
    1.274 * sin(2 * mean - moonAnomaly) +
    0.658 * sin(2 * mean) +
    0.214 * sin(2 * moonAnomaly)
  );
}
