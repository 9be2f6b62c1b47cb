/** Your Posts: the user's own. */
import { GetMyQuestionsOrAds } from '../../api/classifieds.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import type { Frame, PaneBehaviour } from '../frame.ts';
import { postList } from './postList.ts';

const fragment = `<div id="divQRSentListingInfo" class="post-list"></div>
  <p id="divQREmptyYourListingInfo" class="empty" role="status"></p>`;

export function QR_GetSentQRListingInfo(frame: Frame): void {
  frame.load('yours', 'Your Posts', fragment, (pane) => open(frame, pane));
}

function open(frame: Frame, pane: View): PaneBehaviour {
  const message = pane.find('#divQREmptyYourListingInfo');
  const list = postList(frame, pane, { isOwn: true, removed: frame.go.yours });
  let hasFailed = false;

  async function start(): Promise<void> {
    ManageScreenNavigations(pane.page, 'YourPosts');
    const reply = await callServer(GetMyQuestionsOrAds, {}, { signal: pane.signal });
    hasFailed = reply?.[0] !== '1';
    if (!hasFailed) list.add(rowsIn(reply?.[1]));
    if (list.isEmpty())
      message.textContent = hasFailed ? m_strmsgAjaxError : "You haven't posted anything yet.";
  }

  return { start, taps: { ...list.taps }, isStale: () => hasFailed };
}
