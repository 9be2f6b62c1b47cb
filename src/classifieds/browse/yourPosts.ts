/** Your Posts: the user's own. */
import { GetMyQuestionsOrAds } from '../../api/classifieds.ts';
import { ManageLoadingProgress } from '../../core/busy.ts';
import { callServer } from '../../core/server.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import type { Frame, PaneBehaviour } from '../frame.ts';
import { classifieds } from '../state.ts';
import { postList } from './postList.ts';

const fragment = '<div id="divQRSentListingInfo" class="post-list"></div>';

export function QR_GetSentQRListingInfo(frame: Frame): void {
  frame.panes.load('yours', fragment, (pane) => open(frame, pane));
}

function open(frame: Frame, pane: View): PaneBehaviour {
  const { posts, taps } = postList(frame, pane, {
    isOwn: true,
    async load(signal) {
      // Without them a post would be shown, edited and shared as if it had none.
      await ManageLoadingProgress(async () => classifieds.picturesSent, signal);
      // Without a reply this gives undefined and not an empty list, so a failed load can be told
      // from a user who has posted nothing.
      return (await callServer(GetMyQuestionsOrAds, {}, { signal }))?.posts;
    },
    empty: "You haven't posted anything yet.",
    removed: frame.go.yours,
  });
  ManageScreenNavigations(pane.page, 'YourPosts');
  // The pane counts as stale while its posts are not current, and a tap on its own tab then loads
  // them again. `start` runs the first load through the same `posts` object.
  return { start: posts.open, taps: { ...taps }, isStale: () => !posts.isCurrent };
}
