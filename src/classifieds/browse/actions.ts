/** What the menus and links of a post do, in the lists and in the detail alike. */
import {
  type ClassifiedPostRow,
  DeleteQorAdIDFromList,
  ManagePostAQuestionMessage,
  postActionRecord,
  UpdateQorAdFlagFromList,
} from '../../api/classifieds.ts';
import { isConfirmed, ZNAlert } from '../../core/dialogs.ts';
import { m_arrQorAdMsgs as msgs } from '../../core/messages/classifieds.ts';
import { noErrorIn, save } from '../../core/server.ts';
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
  if (!(await isOk(msgs.msgPubFlagConfirm))) return false;
  const request = { QAID: idOf(post), QAProfUserId: numberOf(post.UID) };
  const options = { isSaved: noErrorIn(1), failText: msgs.msgFailFlag };
  if (!(await save(UpdateQorAdFlagFromList, request, options))) return false;
  post.S = 1;
  ZNAlert(msgs.msgSuccFlag);
  return true;
}

async function hide(post: ClassifiedPostRow): Promise<boolean> {
  if (!(await isOk(msgs.msgPubDeleteConfirm))) return false;
  const options = { isSaved: noErrorIn(1), failText: msgs.msgFailDelQstn };
  if (!(await save(DeleteQorAdIDFromList, { QAID: idOf(post) }, options))) return false;
  ZNAlert(msgs.msgSuccDelQstn);
  return true;
}

async function moderate(post: ClassifiedPostRow, action: OwnPostAction): Promise<boolean> {
  const deletes = action === 'delete';
  if (!(await isOk(deletes ? msgs.msgDeleteConfirm : msgs.msgResponseConfirm))) return false;
  const failText = deletes ? msgs.msgFailDelQstn : undefined;
  if (!(await save(ManagePostAQuestionMessage, postActionRecord(action, idOf(post)), { failText })))
    return false;
  if (deletes) ZNAlert(msgs.msgSuccDelQstn);
  return true;
}

function isOk(question: string): Promise<boolean> {
  return isConfirmed(question, { proceed: 'OK', cancel: 'Cancel' });
}
