/** What the menus and links of a post do, in the lists and in the detail alike. */

import {
  type ClassifiedPostRow,
  DeleteQorAdIDFromList,
  ManagePostAQuestionMessage,
  postActionRecord,
  UpdateQorAdFlagFromList,
} from '../../api/classifieds.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { m_arrQorAdMsgs as msgs } from '../../core/messages/classifieds.ts';
import { showFriendsAndNumbers } from '../../discovery/recommendersPopup.ts';
import { cmn_ArrsortResults } from '../../shell/format.ts';
import type { View } from '../../shell/view.ts';
import { friendsOfPoster, type OwnPostAction, type PostTaps } from './cells.ts';
import { sharePost } from './share.ts';

/** What happened to a post: it has other replies, the user reported or hid it, or its owner closed or deleted it. */
export type Change = 'replies' | 'reported' | 'hidden' | 'moderated';

/** What a post is shown in, or was opened from. */
export interface PostSource {
  /** Runs before a change is sent. */
  expire(): void;
  /** Runs after each action that succeeded. */
  changed(post: ClassifiedPostRow, change: Change): unknown;
}

/** Returns whether it was done. `confirmed` runs before it is sent. */
type Action = (post: ClassifiedPostRow, confirmed: () => void) => Promise<boolean>;

/** The taps of a pane that shows posts. */
export function postActions(
  pane: View,
  postWith: (id: number) => ClassifiedPostRow,
  { expire, changed }: PostSource,
): Omit<PostTaps, 'GetQorAFullPostInfo'> {
  async function run(id: number, change: Change, action: Action): Promise<void> {
    const post = postWith(id);
    if (await action(post, expire)) changed(post, change);
  }
  return {
    GetQAPreferredByDetails: (id) => showFriendsOf(postWith(id)),
    QandAShareScreen: (id) => sharePost(postWith(id), pane.signal),
    UpdateQorAdFlag: (id) => run(id, 'reported', report),
    DeleteQorAdIDFromList: (id) => run(id, 'hidden', hide),
    UpdateQorAStatus: (id, action) => run(id, 'moderated', moderate(action)),
  };
}

function showFriendsOf(post: ClassifiedPostRow): void {
  const friends = cmn_ArrsortResults(friendsOfPoster(post), 'PB');
  showFriendsAndNumbers(`Friends who know the Poster : ${friends.length}`, friends);
}

const report: Action = async (post, confirmed) => {
  const request = { QAID: post.ID, QAProfUserId: post.UID };
  const isReported = await confirmAndSave(UpdateQorAdFlagFromList, request, {
    question: msgs.msgPubFlagConfirm,
    doneText: msgs.msgSuccFlag,
    failText: msgs.msgFailFlag,
    confirmed,
  });
  if (isReported) post.S = 1;
  return isReported;
};

const DELETION_TEXTS = { doneText: msgs.msgSuccDelQstn, failText: msgs.msgFailDelQstn };

const hide: Action = (post, confirmed) =>
  confirmAndSave(
    DeleteQorAdIDFromList,
    { QAID: post.ID },
    { ...DELETION_TEXTS, question: msgs.msgPubDeleteConfirm, confirmed },
  );

function moderate(action: OwnPostAction): Action {
  const texts =
    action === 'delete'
      ? { ...DELETION_TEXTS, question: msgs.msgDeleteConfirm, deletes: true }
      : { question: msgs.msgResponseConfirm };
  return (post, confirmed) =>
    confirmAndSave(ManagePostAQuestionMessage, postActionRecord(action, post.ID), { ...texts, confirmed });
}
