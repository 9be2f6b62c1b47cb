/** Invitations by SMS. The server only writes their texts; the user sends them from the phone. */
import { LoginTrkId, LogMobileNo, oneOf, UserID, UserId } from './fields.ts';
import { method, type RowsReply, type StatusReply } from './method.ts';

/** Called before a picker of phone contacts opens. Any reply with a slot lets it open. */
export const GetInviteProClientContacts = method(
  'GetInviteProClientContacts',
  { LoginTrkId, UserId, Type: oneOf(2), LogMobileNo },
  { form: 'escaped', slow: true },
).returnsTexts<StatusReply | readonly []>();

export interface RegisteredMobileRow {
  /** Mobile number, ten digits. */
  MN: string;
}

/** The numbers in the user's phone book that belong to registered users. */
export const GetRegisteredMobNos = method('GetRegisteredMobNos', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returnsTexts<RowsReply<RegisteredMobileRow>>();

export interface InviteCandidateRow {
  /** Identifies the row within the list. */
  ID: number;
  /** Display name. */
  DN: string;
  /** Mobile number. */
  MN: string;
}

/** The contacts whom a professional can still ask for a review or a connection. */
export const GetFlwRegisteredMobNos = method('GetFlwRegisteredMobNos', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returnsTexts<RowsReply<InviteCandidateRow>>();

/** Describes a method that answers the whole text of an SMS to phone contacts. */
export function inviteMessageMethod(name: string) {
  return method(
    name,
    { LoginTrkId, UserID, nContactType: oneOf(3), LogMobileNo },
    { form: 'escaped' },
  ).returnsTexts<readonly [status: string, text?: string]>();
}

export type InviteMessageMethod = ReturnType<typeof inviteMessageMethod>;

/** The invitation to join Kovira. */
export const GetInviteMessages = inviteMessageMethod('GetInviteMessages');
/** A professional's request for a review. */
export const GetFlwInviteMessages = inviteMessageMethod('GetFlwInviteMessages');
/** A professional's request to connect. */
export const GetConnectsInviteMessages = inviteMessageMethod('GetConnectsInviteMessages');
