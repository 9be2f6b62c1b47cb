/** Your Posts: the user's own. */
import { GetMyQuestionsOrAds } from '../../api/classifieds.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { callServer } from '../../core/server.ts';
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
    const posts = loadedRows(await callServer(GetMyQuestionsOrAds, {}, { signal: pane.signal }));
    hasFailed = posts === undefined;
    list.add(posts ?? []);
    message.textContent = textInsteadOf(posts, "You haven't posted anything yet.");
  }

  return { start, taps: { ...list.taps }, isStale: () => hasFailed };
}
