import type { KeywordItem } from '../../src/api/discovery.ts';
import { GetAllProfessionSpecializations } from '../../src/api/questions.ts';
import { type Handler, handle, refused, table } from '../method.ts';

export const methods: Handler[] = [
  /** The listed types only, not the keywords that single professionals typed. */
  handle(GetAllProfessionSpecializations, ({ ProfessionId }, { db }) => {
    const types = db
      .prepare<[number], KeywordItem>(
        `SELECT name AS label, professionId AS PID, id AS SID FROM keywords
         WHERE professionId = ? AND subCategoryId IS NOT NULL ORDER BY name`,
      )
      .all(ProfessionId);
    return types.length > 0 ? ['1', table(types)] : refused();
  }),
];
