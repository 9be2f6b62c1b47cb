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
import { noErrorIn } from '../../core/server.ts';
import { numberOf } from '../../core/values.ts';
import { showFriendsAndNumbers } from '../../discovery/recommendersPopup.ts';
import { cmn_ArrsortResults } from '../../shell/format.ts';
import type { View } from '../../shell/view.ts';
import { friendsOfPoster, idOf, type OwnPostAction, type PostTaps } from './cells.ts';
import { sharePost } from './share.ts';

/** What happened to a post: it has other replies, the user reported or hid it, or its owner closed or deleted it. */
export type Change = 'replies' | 'reported' | 'hidden' | 'moderated';
export type OnChange = (post: ClassifiedPostRow, change: Change) => unknown;

/** The taps of a pane that shows posts. `changed` runs after each action that succeeded. */
export function postActions(
  pane: View,
  postWith: (id: number) => ClassifiedPostRow,
  changed: OnChange,
): Omit<PostTaps, 'GetQorAFullPostInfo'> {
  async function run(id: number, change: Change, action: (post: ClassifiedPostRow) => Promise<boolean>) {
    const post = postWith(id);
    if (await action(post)) changed(post, change);
  }
  return {
    GetQAPreferredByDetails: (id) => showFriendsOf(postWith(id)),
    QandAShareScreen: (id) => sharePost(postWith(id), pane.signal),
    UpdateQorAdFlag: (id) => run(id, 'reported', report),
    DeleteQorAdIDFromList: (id) => run(id, 'hidden', hide),
    UpdateQorAStatus: (id, action) => run(id, 'moderated', (post) => moderate(post, action)),
  };
}

function showFriendsOf(post: ClassifiedPostRow): void {
  const friends = cmn_ArrsortResults(friendsOfPoster(post), 'PB');
  showFriendsAndNumbers(`Friends who know the Poster : ${friends.length}`, friends);
}

async function report(post: ClassifiedPostRow): Promise<boolean> {
  const request = { QAID: idOf(post), QAProfUserId: numberOf(post.UID) };
  const isReported = await confirmAndSave(UpdateQorAdFlagFromList, request, {
    question: msgs.msgPubFlagConfirm,
    doneText: msgs.msgSuccFlag,
    failText: msgs.msgFailFlag,
    isSaved: noErrorIn(1),
  });
  if (isReported) post.S = 1;
  return isReported;
}

const DELETION_TEXTS = { doneText: msgs.msgSuccDelQstn, failText: msgs.msgFailDelQstn };

function hide(post: ClassifiedPostRow): Promise<boolean> {
  const options = { ...DELETION_TEXTS, question: msgs.msgPubDeleteConfirm, isSaved: noErrorIn(1) };
  return confirmAndSave(DeleteQorAdIDFromList, { QAID: idOf(post) }, options);
}

function moderate(post: ClassifiedPostRow, action: OwnPostAction): Promise<boolean> {
  const texts =
    action === 'delete'
      ? { ...DELETION_TEXTS, question: msgs.msgDeleteConfirm }
      : { question: msgs.msgResponseConfirm };
  return confirmAndSave(ManagePostAQuestionMessage, postActionRecord(action, idOf(post)), texts);
}
