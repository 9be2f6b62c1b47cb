/** Opens the invitation pickers. */
import { GetInviteProClientContacts } from '../../api/invitations.ts';
import { callServer } from '../../core/server.ts';
import { visibleSignal } from '../../core/signals.ts';
import { openFrom, openFromHere } from '../../shell/navigation.ts';
import { openOver, type PlainPage } from '../../shell/screens.ts';

/** Opens "Invite Friends". Back leads to the current screen, or to `backTo`. */
export async function fnLoadInvitePage(backTo?: PlainPage): Promise<void> {
  if (!(await mayPickContacts())) return;
  await (backTo ? openFrom(backTo, 'MInvites.htm') : openFromHere('MInvites.htm'));
}

/** The call that precedes a picker of phone contacts. False if it failed, which the user is told. */
export async function mayPickContacts(): Promise<boolean> {
  const failText = 'Failed to get the invite contacts';
  const options = { signal: visibleSignal(), failText, tellsFailure: true };
  return (await callServer(GetInviteProClientContacts, { Type: 2 }, options)) !== null;
}

/** The screens from which a professional asks contacts: the first two for a review, the last to connect. */
export const AskedFrom = { followers: 5, messageRecommenders: 6, recommenders: 7 } as const;
export type AskedFrom = (typeof AskedFrom)[keyof typeof AskedFrom];

/** Lays the picker of contacts to ask over the visible screen, and resolves once it has closed. */
export async function fnLoadNonFollowersList(origin: AskedFrom): Promise<void> {
  await openOver('MAskFriends.htm', { asksFor: origin === AskedFrom.recommenders ? 'connection' : 'review' });
}
