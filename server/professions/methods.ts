/*
 * Answers with the listed keywords of one profession, sorted by name.
 */
import { GetAllProfessionSpecializations } from '../../src/api/questions.ts';
import { type Handler, handle, refused } from '../method.ts';
import { keywordItems } from './keywords.ts';

export const methods: Handler[] = [
  /** The listed types only, not the keywords that single professionals typed. */
  handle(GetAllProfessionSpecializations, ({ ProfessionId }, { db }) => {
    const listed = 'WHERE professionId = @ProfessionId AND subCategoryId IS NOT NULL ORDER BY name';
    const keywords = keywordItems(db, listed, { ProfessionId });
    // An unknown profession finds no rows either, so it is refused rather than answered with an
    // empty list.
    return keywords.length > 0 ? { keywords } : refused();
  }),
];
