/** Following a professional, from a row or from the profile card. */
import { Follow, Listing, ManageUserPreferredProviders } from '../api/discovery.ts';
import { isConfirmed, ZNAlert } from '../core/dialogs.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { m_arrSrchRsltsMsgs } from '../core/messages/discovery.ts';
import { save } from '../core/server.ts';
import { isFavourite, markFavourite } from './cells.ts';
import { GetUserTovisDirctCount } from './searchHome/counts.ts';

const changes = new EventTarget();

/** Calls `changed` after each saved follow or unfollow, until the signal is aborted. */
export function onFavouriteChanged(signal: AbortSignal, changed: () => void): void {
  changes.addEventListener('change', changed, { signal });
}

/** Follows a professional, or unfollows after a question. Only the card names the listing and the profession. */
export async function ManagePreferredProviders(
  userId: number,
  listing: Listing | 0,
  profession: number,
): Promise<void> {
  if (listing === Listing.listedOnly) return ZNAlert(m_arrMsgs.MsgCannotUnfollow);
  const follows = !isFavourite(userId);
  if (!follows && !(await isRemovalConfirmed())) return;
  const reply = await save(
    ManageUserPreferredProviders,
    {
      PreferedUserId: userId,
      UserType: profession,
      nPreferredFlag: follows ? Follow.follow : Follow.unfollow,
      TableType: listing || Listing.registered,
    },
    { failText: m_arrSrchRsltsMsgs.FailBkMark, mayLeave: true },
  );
  if (!reply) return;
  markFavourite(userId, follows);
  // Following makes or ends connections.
  GetUserTovisDirctCount();
  changes.dispatchEvent(new Event('change'));
}

function isRemovalConfirmed(): Promise<boolean> {
  return isConfirmed(m_arrMsgs.MsgFollorOrUnFollowUser, { title: '', proceed: 'Confirm', cancel: 'Cancel' });
}
