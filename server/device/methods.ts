/*
 * Stores the phone book that a user sends, and answers keyword lookups and the suffix of original
 * pictures.
 */
import { GetAllCatagoryProfTypes, GetOriginalExtension, SyncContactsNew } from '../../src/api/device.ts';
import { type Handler, handle } from '../method.ts';
import { CONTAINS_TEXT, keywordItems } from '../professions/keywords.ts';
import { ORIGINAL_SUFFIX } from '../uploads/files.ts';

export const methods: Handler[] = [
  /** Replaces the whole phone book. Hidden friends who are still in it stay hidden. */
  handle(SyncContactsNew, (_request, { db, userId, contacts }) => {
    const sent = JSON.stringify(contacts);
    // Only numbers missing from the new book are deleted, as deleting all would lose the hidden
    // flags. An empty book removes every row.
    db.prepare(
      `DELETE FROM contacts WHERE userId = ? AND mobile NOT IN (SELECT value ->> 'MN' FROM json_each(?))`,
    ).run(userId, sent);
    // SQLite needs the WHERE here to tell ON CONFLICT from a join's ON. The update touches the
    // name alone.
    db.prepare(
      `INSERT INTO contacts (userId, mobile, name)
       SELECT ?, value ->> 'MN', value ->> 'DN' FROM json_each(?) WHERE true
       ON CONFLICT DO UPDATE SET name = excluded.name`,
    ).run(userId, sent);
    return {};
  }),

  handle(GetAllCatagoryProfTypes, ({ Profession: text }, { db }) => ({
    keywords: keywordItems(db, `WHERE ${CONTAINS_TEXT} ORDER BY name`, { text }),
  })),

  handle(GetOriginalExtension, () => ({ suffix: ORIGINAL_SUFFIX })),
];
