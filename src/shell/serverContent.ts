/** Parts of a screen that show what the server gave: lists above all. */
import { m_strmsgAjaxError } from '../core/dialogs.ts';
import { append, html, type Markup, prepend, show } from '../core/markup.ts';
import { latest, type Owner } from '../core/signals.ts';
import { setTaps } from './view.ts';

/** The message in place of a list. */
export function emptyList(message: string): Markup {
  return html`<p class="empty" role="status">${message}</p>`;
}

interface What<Data> {
  /** Gives nothing if the server's reply didn't come. */
  load(signal: AbortSignal): Promise<Data | null | undefined>;
  /** Left out if `shown` alone uses the data. */
  draw?(data: Data): Markup;
  /** Stands in place of a list without rows. */
  empty?: string;
  /** Runs once what was loaded is shown. */
  shown?(data: Data): void;
  /** Stands in place of what didn't load, with "Try again" below it. */
  failText?: string;
}

/**
 * Fills an element with what the server gives. After a failure it offers to try again, and keeps what it showed before.
 *
 *     const clients = new ServerContent(view.find('#clients'), view, {
 *       load: async (signal) => (await callServer(GetClients, {}, { signal }))?.clients,
 *       draw: (rows) => peopleList(rows.map(clientRow)),
 *       empty: 'You have no clients yet',
 *     });
 */
export class ServerContent<Data> {
  /** What is shown; undefined until it has loaded. */
  data: Data | undefined;
  readonly #element: HTMLElement;
  readonly #what: What<Data>;
  readonly #nextSignal: () => AbortSignal;
  /** That of the request that brought, or will bring, what is up to date. */
  #current: AbortSignal | undefined;

  /** Once the user has left the owner, a late reply is dropped. */
  constructor(element: HTMLElement, owner: Owner, what: What<Data>) {
    this.#element = element;
    this.#what = what;
    this.#nextSignal = latest(owner);
    setTaps(element, { tryAgain: this.reload });
  }

  /** Whether it is up to date, or about to be. */
  get isCurrent(): boolean {
    return this.#current !== undefined;
  }

  /** Loads it, unless it is up to date. */
  readonly open = async (): Promise<void> => {
    if (!this.#current) await this.reload();
  };

  readonly reload = async (): Promise<void> => {
    const signal = this.#nextSignal();
    signal.throwIfAborted();
    this.#current = signal;
    let data: Data | undefined;
    try {
      data = (await this.#what.load(signal)) ?? undefined;
    } finally {
      if (data === undefined && this.#current === signal) this.expire();
    }
    signal.throwIfAborted();
    if (data === undefined) return this.#showFailure();
    this.#draw(data);
    this.#what.shown?.(data);
  };

  /** Lets the next `open` load it again. Call it before a change is sent: whether that succeeded may never be known. */
  readonly expire = (): void => {
    this.#current = undefined;
  };

  /** Removes it; the next `open` loads it again. */
  readonly clear = (): void => {
    this.expire();
    this.data = undefined;
    this.#element.replaceChildren();
  };

  /** Shows what is known already. It counts as up to date, and an earlier request's reply is dropped. */
  show(data: Data): void {
    this.#current = this.#nextSignal();
    this.#draw(data);
  }

  /** Draws the same data again, for a filter that has changed. */
  readonly redraw = (): void => {
    if (this.data === undefined) return;
    const failure = this.#failure();
    this.#draw(this.data);
    if (failure) this.#element.prepend(failure);
  };

  /** Adds a list's next rows to those shown, which stay if `load` gives none. */
  async extend<Row>(this: ServerContent<Row[]>, load: What<Row[]>['load']): Promise<void> {
    const signal = this.#nextSignal();
    const rows = await load(signal);
    signal.throwIfAborted();
    if (!rows) return;
    this.data = [...(this.data ?? []), ...rows];
    append(this.#element, this.#markup(rows));
  }

  #draw(data: Data): void {
    this.data = data;
    const { empty } = this.#what;
    const isEmpty = Array.isArray(data) && data.length === 0;
    show(this.#element, isEmpty && empty ? emptyList(empty) : this.#markup(data));
  }

  #markup(data: Data): Markup {
    return this.#what.draw?.(data) ?? html``;
  }

  #failure(): Element | null {
    return this.#element.querySelector(':scope > .failed');
  }

  #showFailure(): void {
    const { failText = m_strmsgAjaxError } = this.#what;
    this.#failure()?.remove();
    if (this.data === undefined) this.#element.replaceChildren();
    prepend(
      this.#element,
      html`<div class="failed">${emptyList(failText)}<button type="button" data-tap="tryAgain">Try again</button></div>`,
    );
  }
}
