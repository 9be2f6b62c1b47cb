import { keywordText } from '../../api/account.ts';
import type { KeywordItem } from '../../api/discovery.ts';
import { html, show } from '../../core/markup.ts';
import { comparable } from '../../core/text.ts';

/** The keywords picked on a screen. They are shown as chips, each with a remove button. */
export class KeywordPicks {
  readonly #chips: HTMLElement;
  readonly #changed: () => void;
  #keywords: readonly KeywordItem[] = [];

  constructor(chips: HTMLElement, changed: () => void = () => {}) {
    this.#chips = chips;
    this.#changed = changed;
    chips.addEventListener('click', ({ target }) => {
      const button = (target as Element).closest('button');
      if (button)
        this.keywords = this.#keywords.toSpliced([...chips.querySelectorAll('button')].indexOf(button), 1);
    });
  }

  get keywords(): readonly KeywordItem[] {
    return this.#keywords;
  }

  /** Replaces the picked keywords, as when a saved form is filled. */
  set keywords(keywords: readonly KeywordItem[]) {
    this.#keywords = labelled(keywords);
    show(
      this.#chips,
      html`${this.#keywords.map(
        ({ label }) =>
          html`<span class="chip"
            >${label}<button type="button" class="icon-button" aria-label="Remove ${label}">
              <i class="icon" data-icon="close"></i></button
          ></span>`,
      )}`,
    );
    this.#changed();
  }

  /** Adds a keyword, unless one of that name is there. */
  add(keyword: KeywordItem): void {
    if (keywordNamed(this.#keywords, keyword.label)) return;
    this.keywords = [...this.#keywords, keyword];
    this.#chips.lastElementChild?.scrollIntoView({ block: 'nearest' });
  }

  /** The keywords in the form that requests use. */
  get text(): string {
    return keywordText(this.#keywords);
  }
}

export function keywordNamed(keywords: readonly KeywordItem[], name: string): KeywordItem | undefined {
  return keywords.find(({ label }) => comparable(label) === comparable(name));
}

/** Without those that have no label. */
export function labelled(keywords: readonly KeywordItem[]): KeywordItem[] {
  return keywords.filter(({ label }) => label);
}
