import {
  type ClassifiedCategoryRow,
  type FilterCategoryRow,
  GetQACategoryMaster,
  GetQADDLCategoryMaster,
  GetUsersAndFrndsCount,
  type UserCountsRow,
} from '../../src/api/classifieds.ts';
import { count, KNOWN_THROUGH_FRIENDS } from '../discovery/professionals.ts';
import { type Handler, handle, table } from '../method.ts';

export const methods: Handler[] = [
  handle(GetUsersAndFrndsCount, (_request, call) => {
    const people = call.db.prepare<[{ userId: number }], Omit<UserCountsRow, 'TOVIC'>>(
      `SELECT (SELECT count(*) FROM users WHERE registered = 1) AS PTU,
         (SELECT count(*) FROM visibleFriends WHERE userId = @userId) AS FC,
         (SELECT count(*) FROM friendsOfFriends WHERE userId = @userId) AS FAFC`,
    );
    const through = count(call, KNOWN_THROUGH_FRIENDS);
    return ['1', table(people.all(call).map((row) => ({ TOVIC: through, ...row })))];
  }),

  handle(GetQACategoryMaster, (_request, { db, pictureUrl }) => {
    const categories = db.prepare<[], ClassifiedCategoryRow>(
      'SELECT id AS ID, name AS CN, picture AS CIMG, id AS CI FROM classifiedCategories ORDER BY id',
    );
    return ['1', table(categories.all().map((row) => ({ ...row, CIMG: pictureUrl(row.CIMG) })))];
  }),

  handle(GetQADDLCategoryMaster, (_request, { db }) => {
    const categories = db.prepare<[], FilterCategoryRow>(
      'SELECT id AS ID, shownName AS CAN FROM classifiedCategories ORDER BY id',
    );
    return ['1', table(categories.all())];
  }),
];
