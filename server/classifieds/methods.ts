/*
 * Answers three requests that concern no single post: the counts of people around the caller and
 * two lists of categories. Both lists come from the same table in id order, so their entries line
 * up.
 */
import {
  type ClassifiedCategoryRow,
  type FilterCategoryRow,
  GetQACategoryMaster,
  GetQADDLCategoryMaster,
  GetUsersAndFrndsCount,
} from '../../src/api/classifieds.ts';
import { userCount } from '../account/users.ts';
import { networkSize } from '../device/network.ts';
import { count, KNOWN_THROUGH_FRIENDS } from '../discovery/professionals.ts';
import { type Handler, handle } from '../method.ts';

export const methods: Handler[] = [
  handle(GetUsersAndFrndsCount, (_request, call) => {
    const { friends: FC, friendsOfFriends: FAFC } = networkSize(call);
    const counts = {
      TOVIC: count(call, KNOWN_THROUGH_FRIENDS),
      PTU: userCount(call.db, 'registered'),
      FC,
      FAFC,
    };
    return { counts: [counts] };
  }),

  handle(GetQACategoryMaster, (_request, { db, pictureUrl }) => {
    // The id goes out twice, as ID and as CI. The stored picture goes through pictureUrl row by
    // row.
    const categories = db.prepare<[], ClassifiedCategoryRow>(
      'SELECT id AS ID, name AS CN, picture AS CIMG, id AS CI FROM classifiedCategories ORDER BY id',
    );
    return { categories: categories.all().map((row) => ({ ...row, CIMG: pictureUrl(row.CIMG) })) };
  }),

  handle(GetQADDLCategoryMaster, (_request, { db }) => {
    // Gives shownName, which posts carry as QAC, whereas the list above gives the name they carry
    // as QC.
    const categories = db.prepare<[], FilterCategoryRow>(
      'SELECT id AS ID, shownName AS CAN FROM classifiedCategories ORDER BY id',
    );
    return { categories: categories.all() };
  }),
];
