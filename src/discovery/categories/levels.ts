/** Where the user stands in the category search, and where back leads from there. */
import type { CategoryLevel } from '../../api/discovery.ts';

/** The page number also tells results apart by where their search began. */
export const Page = {
  /** Not even the categories have come. */
  nothing: -1,
  categories: 0,
  /** Or the results of a search that began there or among the categories. */
  subCategories: 1,
  keywords: 2,
  /** With the back mark the results of a keyword; without it the sub-categories that a home tile opened. */
  keywordResults: 3,
  categoryResults: 4,
} as const;

export interface Sbc {
  page: number;
  /** Back leads from a result view to the keywords. */
  mark: boolean;
  /** The sub-categories count as the first level of the visit. */
  first: boolean;
  /** The home tile that opened the screen, 0 for none. */
  tile: number;
}

export type SbcEvent =
  | { type: 'ask' | 'fail'; level: CategoryLevel }
  /** The keywords of a sub-category have come, or that it has none. */
  | { type: 'keywords' }
  /** A search has found professionals, or none. */
  | { type: 'rows' | 'none' }
  | { type: 'back' };

/** What back shows; the categories are asked for when the visit began below them. */
export type SbcTarget = 'categories' | 'askCategories' | 'subCategories' | 'keywords' | 'home';

export function sbcStep(state: Sbc, event: SbcEvent): Sbc & { go?: SbcTarget } {
  const { page, first } = state;
  switch (event.type) {
    case 'ask':
      return { ...state, page: first ? Page.keywordResults : event.level };
    case 'fail':
      return { ...state, page: event.level - 1 };
    case 'keywords':
      return { ...state, page: Page.keywords, first: false };
    case 'rows':
      if (first) return { ...state, page: Page.keywords, mark: true };
      if (page === Page.categories) return { ...state, page: Page.categoryResults, mark: true };
      if (page === Page.subCategories) return { ...state, mark: true };
      if (page === Page.categoryResults) return { ...state, page: Page.subCategories, mark: false };
      return { ...state, page: Page.keywordResults, mark: true };
    case 'none':
      if (first) return { ...state, page: Page.keywords };
      if (page === Page.categories || page === Page.subCategories || page === Page.categoryResults) {
        return { ...state, page: Page.subCategories, mark: false };
      }
      return { ...state, page: Page.keywordResults, mark: true };
    case 'back':
      return goBack(state);
  }
}

function goBack(state: Sbc): Sbc & { go: SbcTarget } {
  const { page, mark, tile } = state;
  if (page === Page.subCategories || (page === Page.categoryResults && mark)) {
    if (tile) return { page: Page.categories, mark: false, first: false, tile: 0, go: 'askCategories' };
    return { ...state, page: Page.categories, mark: false, go: 'categories' };
  }
  if (page === Page.keywords) {
    return { ...state, page: Page.subCategories, mark: false, first: true, go: 'subCategories' };
  }
  if (mark) return { ...state, page: Page.keywords, mark: false, go: 'keywords' };
  return { ...state, first: false, tile: 0, go: 'home' };
}
