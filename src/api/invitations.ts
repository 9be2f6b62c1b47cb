/** Invitations by SMS. The server only writes their texts; the user sends them from the phone. */
import { LoginTrkId, LogMobileNo, oneOf, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { type Row, string, table, whole } from './replies.ts';

/** Called before a picker of phone contacts opens. Any reply lets it open. */
export const GetInviteProClientContacts = method(
  'GetInviteProClientContacts',
  { LoginTrkId, UserId, Type: oneOf(2), LogMobileNo },
  { form: 'escaped', slow: true },
).returns();

const REGISTERED_MOBILE = {
  /** Mobile number, ten digits. */
  MN: string,
};
export type RegisteredMobileRow = Row<typeof REGISTERED_MOBILE>;

/** The numbers in the user's phone book that belong to registered users. */
export const GetRegisteredMobNos = method('GetRegisteredMobNos', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returns({ numbers: table(REGISTERED_MOBILE) });

const INVITE_CANDIDATE = {
  /** Identifies the row within the list. */
  ID: whole,
  /** Display name. */
  DN: string,
  /** Mobile number. */
  MN: string,
};
export type InviteCandidateRow = Row<typeof INVITE_CANDIDATE>;

/** The contacts whom a professional can still ask for a review or a connection. */
export const GetFlwRegisteredMobNos = method('GetFlwRegisteredMobNos', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returns({ candidates: table(INVITE_CANDIDATE) });

/** Describes a method that answers the whole text of an SMS to phone contacts. */
export function inviteMessageMethod(name: string) {
  return method(
    name,
    { LoginTrkId, UserID, nContactType: oneOf(3), LogMobileNo },
    { form: 'escaped' },
  ).returns({ text: string });
}

export type InviteMessageMethod = ReturnType<typeof inviteMessageMethod>;

/** The invitation to join Kovira. */
export const GetInviteMessages = inviteMessageMethod('GetInviteMessages');
/** A professional's request for a review. */
export const GetFlwInviteMessages = inviteMessageMethod('GetFlwInviteMessages');
/** A professional's request to connect. */
export const GetConnectsInviteMessages = inviteMessageMethod('GetConnectsInviteMessages');
