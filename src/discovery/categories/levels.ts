/** The state machine of the category search: the current level, and where back goes from it. */
import type { CategoryLevel } from '../../api/discovery.ts';

/** The page number also records at which level a search started. */
export const SbcPage = {
  /** The categories have not loaded. */
  nothing: -1,
  categories: 0,
  /** Also the results of a search started there or among the categories. */
  subCategories: 1,
  keywords: 2,
  /** With `mark`, a keyword's results; without it, the sub-categories opened by a home tile. */
  keywordResults: 3,
  categoryResults: 4,
} as const;

export interface Sbc {
  page: number;
  /** Back goes from the results to the keywords. */
  mark: boolean;
  /** The sub-categories count as the first level of the visit. */
  first: boolean;
  /** The home tile that opened the screen, 0 for none. */
  tile: number;
}

export type SbcEvent =
  | { type: 'ask' | 'fail'; level: CategoryLevel }
  /** A sub-category's keywords have loaded, possibly none. */
  | { type: 'keywords' }
  /** A search has found professionals, or none. */
  | { type: 'rows' | 'none' }
  | { type: 'back' };

/** What back shows. The categories are loaded first if the visit started below them. */
export type SbcTarget = 'categories' | 'askCategories' | 'subCategories' | 'keywords' | 'home';

export function sbcStep(state: Sbc, event: SbcEvent): Sbc & { go?: SbcTarget } {
  const { page, first } = state;
  switch (event.type) {
    case 'ask':
      return { ...state, page: first ? SbcPage.keywordResults : event.level };
    case 'fail':
      return { ...state, page: event.level - 1 };
    case 'keywords':
      return { ...state, page: SbcPage.keywords, first: false };
    case 'rows':
      if (first) return { ...state, page: SbcPage.keywords, mark: true };
      if (page === SbcPage.categories) return { ...state, page: SbcPage.categoryResults, mark: true };
      if (page === SbcPage.subCategories) return { ...state, mark: true };
      if (page === SbcPage.categoryResults) return { ...state, page: SbcPage.subCategories, mark: false };
      return { ...state, page: SbcPage.keywordResults, mark: true };
    case 'none':
      if (first) return { ...state, page: SbcPage.keywords };
      if (page === SbcPage.categories || page === SbcPage.subCategories || page === SbcPage.categoryResults) {
        return { ...state, page: SbcPage.subCategories, mark: false };
      }
      return { ...state, page: SbcPage.keywordResults, mark: true };
    case 'back':
      return stepBack(state);
  }
}

function stepBack(state: Sbc): Sbc & { go: SbcTarget } {
  const { page, mark, tile } = state;
  if (page === SbcPage.subCategories || (page === SbcPage.categoryResults && mark)) {
    if (tile) return { page: SbcPage.categories, mark: false, first: false, tile: 0, go: 'askCategories' };
    return { ...state, page: SbcPage.categories, mark: false, go: 'categories' };
  }
  if (page === SbcPage.keywords) {
    return { ...state, page: SbcPage.subCategories, mark: false, first: true, go: 'subCategories' };
  }
  if (mark) return { ...state, page: SbcPage.keywords, mark: false, go: 'keywords' };
  return { ...state, first: false, tile: 0, go: 'home' };
}
