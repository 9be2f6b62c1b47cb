/** The twelve professions that have a tile and a group of references, in display order. */
import { html, type Markup } from '../../core/markup.ts';

/**
 * Holds the fixed list from which the tiles, the reference groups and the search take their
 * professions, and draws the mark that stands before a label. The `id` ties an entry to the
 * server's data: the references compare it with a row's `T`, and the search sends it along. Array
 * order is display order, alphabetical by label.
 */
export interface FeaturedProfession {
  id: number;
  label: string;
  /** What a message calls such a professional. */
  word: string;
  icon: string;
}

/**
 * The ids are out of sequence and have gaps, such as 3 and 9, so an entry has to be found by its
 * `id` and not by its index.
 */
export const PROFESSIONS: readonly FeaturedProfession[] = [
  { id: 2, label: 'Advocates & Lawyers', word: 'advocate', icon: 'law' },
  { id: 4, label: 'Arts, Music & Dance', word: 'artist', icon: 'art' },
  { id: 6, label: 'Boutiques & Tailors', word: 'boutique', icon: 'tailor' },
  { id: 1, label: 'CAs & Auditors', word: 'chartered accountant', icon: 'calculator' },
  { id: 7, label: 'Doctors', word: 'doctor', icon: 'doctor' },
  { id: 11, label: 'Fitness & Health', word: 'fitness professional', icon: 'fitness' },
  { id: 10, label: 'Home Services', word: "home services'", icon: 'repair' },
  { id: 14, label: 'IT Professionals', word: 'IT professional', icon: 'computer' },
  { id: 5, label: 'Salons, Spas & Beauty', word: 'beauty parlour', icon: 'salon' },
  { id: 13, label: 'Sports', word: 'sports professional', icon: 'trophy' },
  { id: 8, label: 'Tuitions & Coaching', word: 'tutor/coach', icon: 'book' },
  { id: 12, label: 'Vehicular Services', word: "vehicular services'", icon: 'car' },
];

export function professionMark({ icon }: FeaturedProfession): Markup {
  return html`<span class="mark"><i class="icon" data-icon="${icon}"></i></span>`;
}
