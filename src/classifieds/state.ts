import type { Category, ClassifiedCategoryRow, FilterCategoryRow } from '../api/classifieds.ts';
import { userState } from '../core/userState.ts';

/** What the classifieds screen opens on. */
export type ClassifiedsEntry =
  | { on: 'list'; category?: Category }
  | { on: 'form'; category: Category }
  | { on: 'chooser' }
  | { on: 'post'; id: number };

/** The classifieds' state for this run of the app. */
export const classifieds = userState({
  /** The categories that a post can be made in. */
  m_strArrCategories: [] as ClassifiedCategoryRow[],
  /** The categories that the list can be filtered by. */
  m_strArrDDLCategories: [] as FilterCategoryRow[],
  /** Resolves once no picture of a saved post is on its way any more. */
  picturesSent: undefined as Promise<unknown> | undefined,
});
