/** Whom a user can invite by SMS, and the texts of the invitations. */

import {
  GetConnectsInviteMessages,
  GetFlwInviteMessages,
  GetFlwRegisteredMobNos,
  GetInviteMessages,
  GetInviteProClientContacts,
  GetRegisteredMobNos,
  type InviteCandidateRow,
  type InviteMessageMethod,
  type RegisteredMobileRow,
} from '../../src/api/invitations.ts';
import { storedName } from '../account/users.ts';
import { type Handler, handle } from '../method.ts';

export const invitations: Handler[] = [
  /** The pickers list the phone's contacts, so this only confirms the login. */
  handle(GetInviteProClientContacts, () => ({})),

  /** Only numbers that the caller has already: the full list would give away every user's number. */
  handle(GetRegisteredMobNos, (_request, { db, userId }) => {
    const numbers = db.prepare<[number], RegisteredMobileRow>(
      'SELECT mobile AS MN FROM contacts JOIN users USING (mobile) WHERE userId = ? AND registered = 1',
    );
    return { numbers: numbers.all(userId) };
  }),

  /** The caller's contacts, except hidden friends and those who recommend the caller already. */
  handle(GetFlwRegisteredMobNos, (_request, { db, userId }) => {
    const candidates = db.prepare<[{ userId: number }], InviteCandidateRow>(
      `SELECT row_number() OVER () AS ID, contacts.name AS DN, mobile AS MN
       FROM contacts LEFT JOIN users USING (mobile)
       WHERE contacts.userId = @userId AND hidden = 0 AND users.id IS NOT @userId AND NOT EXISTS
         (SELECT 1 FROM connections WHERE userId = users.id AND professionalId = @userId AND recommended = 1)`,
    );
    return { candidates: candidates.all({ userId }) };
  }),

  invitation(
    GetInviteMessages,
    'I use Kovira to find doctors, tutors & other professionals whom my friends recommend. Get the Kovira app and join me!',
  ),
  invitation(
    GetFlwInviteMessages,
    'Happy with my work? Please rate & review me on the Kovira app. It helps your friends to find me.',
  ),
  invitation(
    GetConnectsInviteMessages,
    'I am on Kovira, where people find professionals through their friends. Get the Kovira app and connect with me!',
  ),
];

/** Answers the text, signed with the caller's name. */
export function invitation(method: InviteMessageMethod, text: string): Handler {
  return handle(method, (_request, { db, userId }) => {
    const name = storedName(db, userId);
    return { text: name ? `${text} - ${name}` : text };
  });
}
