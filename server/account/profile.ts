/** Editing the profile, and deleting the account. */
import { Profession } from '../../src/api/places.ts';
import {
  DeleteKoviraAccount,
  SendGiftVoucherToProfessional,
  UpdateUserDetails21,
  UpdateUserToProfession,
} from '../../src/api/profile.ts';
import { type Handler, handle, refused } from '../method.ts';
import { professions } from '../places/methods.ts';
import { deleteListing, deleteUnusedKeywords, saveListing } from './listing.ts';

export const profileMethods: Handler[] = [
  /** The request's number and address id are ignored: a number changes only with a code, and the address is the caller's. */
  handle(UpdateUserDetails21, (profile, call) => {
    const name = profile.UserName.trim();
    const isProfessional = profile.ProfessionType > 0;
    if (!name || (isProfessional && !saveListing(profile, call))) return refused();
    if (!isProfessional) deleteListing(call);
    call.db
      .prepare('UPDATE users SET name = ?, email = ?, about = ? WHERE id = ?')
      .run(name, profile.Email.trim(), isProfessional ? profile.SelfDesc : '', call.userId);
    return {};
  }),

  handle(UpdateUserToProfession, (request, call) => {
    const ProfessionType = request.ProfessionType || Profession.other;
    const name =
      ProfessionType === Profession.other
        ? request.SpcltztnInfo[0]?.label
        : professions(call.db).find(({ PID }) => PID === ProfessionType)?.PN;
    const listing = {
      ...request,
      ProfessionType,
      ProfCategoryName: name ?? '',
      BusnsName: request.ClncOrCompanyName,
      Title: '',
      Pincode: '',
      ELatitude: request.VLatitude,
      ELongitude: request.VLongitude,
      CurrLctnFlag: request.VLatitude ? 1 : 0,
    };
    return saveListing(listing, call) ? { error: '0' } : refused();
  }),

  /** A professional is put on the list of vouchers to send, once. */
  handle(SendGiftVoucherToProfessional, (_request, { db, userId, now }) => {
    const { changes } = db
      .prepare(
        `INSERT OR IGNORE INTO giftVouchers (userId, createdAt)
         SELECT id, ? FROM users WHERE id = ? AND professionId IS NOT NULL`,
      )
      .run(now.getTime(), userId);
    return changes ? { error: '0' } : refused();
  }),

  /** Everything that is the user's, files and logins included, goes by its foreign key. */
  handle(DeleteKoviraAccount, (_request, { db, userId, afterwards }) => {
    db.prepare('DELETE FROM users WHERE id = ?').run(userId);
    deleteUnusedKeywords(db);
    // SQLite's log still holds it. Data in memory has no log.
    afterwards(() => db.memory || db.pragma('wal_checkpoint(TRUNCATE)'));
    return {};
  }),
];
