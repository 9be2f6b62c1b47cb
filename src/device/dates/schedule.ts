/** The date and time at which a message to clients is sent. */
import { twoDigits } from '../../core/dates.ts';
import { html, show } from '../../core/markup.ts';
import { fnGetCurrentDateFromSrv, fnGetCurrentTimeFromSrv, LAST_DAY, startAtServerTime } from './fields.ts';
import { GetParseMMDDYYYToDate, tConvert } from './texts.ts';

/** Every half hour from 9:10 AM to 8:40 PM. */
const slots = Array.from({ length: 24 }, (_, at) => {
  const time = `${twoDigits(9 + Math.floor(at / 2))}:${at % 2 ? 40 : 10}`;
  return { time, label: tConvert(time) };
});

export class Schedule {
  readonly #date: HTMLInputElement;
  readonly #slot: HTMLSelectElement;

  /** Fills the list with the slots. */
  constructor(date: HTMLInputElement, slot: HTMLSelectElement) {
    this.#date = date;
    this.#slot = slot;
    date.max = LAST_DAY;
    show(slot, html`${slots.map(({ label }) => html`<option value="${label}">${label}</option>`)}`);
  }

  /** Fetches the server's time and preselects today and the next slot; after the last slot, the first. */
  async start(signal: AbortSignal): Promise<void> {
    if (!(await startAtServerTime([this.#date], signal))) return;
    const next = slots.findIndex(({ time }) => time > fnGetCurrentTimeFromSrv());
    this.#slot.selectedIndex = Math.max(next, 0);
  }

  /** Why the choice can't be sent. A past date counts too: a keyboard can type one despite the field's limit. */
  problem(): 'missing' | 'past' | undefined {
    const slot = slots.find(({ label }) => label === this.#slot.value);
    if (!this.#date.value || !slot) return 'missing';
    const today = fnGetCurrentDateFromSrv();
    const isPast = today && `${this.#date.value} ${slot.time}` <= `${today} ${fnGetCurrentTimeFromSrv()}`;
    return isPast ? 'past' : undefined;
  }

  /** "21/12/2025" */
  get date(): string {
    return GetParseMMDDYYYToDate(this.#date.value);
  }

  /** "21/12/2025 9:10 AM" */
  get dateTime(): string {
    return `${this.date} ${this.#slot.value}`;
  }
}
