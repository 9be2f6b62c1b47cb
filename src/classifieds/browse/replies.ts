/** The replies under a post, and the box for the user's own. */
import {
  type ClassifiedPostRow,
  GetQorAdResponseDetailed,
  ManagePostAQuestionMessage,
  type PostReplyRow,
  postActionRecord,
} from '../../api/classifieds.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { check } from '../../core/forms.ts';
import { html, type Markup, tap } from '../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../core/messages/classifieds.ts';
import { type CallOptions, callServer, save } from '../../core/server.ts';
import { core } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import { isProfessional, ownRecord } from '../../core/user.ts';
import { picture } from '../../discovery/cells.ts';

/** Undefined if they didn't arrive; a refusal is told. The poster's id marks a new opening of the post. */
export async function QorAd_GetDetailedResponse(
  { ID: QorAdID }: ClassifiedPostRow,
  options: CallOptions,
  QandRUserID?: number,
): Promise<PostReplyRow[] | undefined> {
  const reply = await callServer(GetQorAdResponseDetailed, { QorAdID, QandRUserID }, options);
  if (reply?.status === '1') return reply.replies;
  if (reply) ZNAlert(msgs.msgFailGetDetailedInfo);
  return undefined;
}

export function replyRows(replies: PostReplyRow[]): Markup {
  return html`<ul class="post-replies" aria-label="Replies">${replies.map(
    (reply) => html`<li>
      ${picture({ UI: reply.UID, PN: reply.N, IU: reply.IU, IC: reply.IC })}
      <div class="reply">${personName(reply)}<p class="multiline">${reply.QA}</p></div>
      <small class="soft">${reply.DT}</small>
    </li>`,
  )}</ul>`;
}

/** A professional's name opens their profile. */
export function personName({ UID, N, PT }: Pick<PostReplyRow, 'UID' | 'N' | 'PT'>): Markup {
  if (PT === 0 || !N) return html`<b class="person">${N}</b>`;
  const openProfile = tap('GetFullProfessionalDetails', UID, 0, 0, 'QorAdRspnsRslts');
  return html`<button class="link person" ${openProfile}>${N}</button>`;
}

/** Sends what the box holds, and empties it once that is saved. Gives the reply's row, without its time. */
export async function QorAd_RespondRequest(
  post: ClassifiedPostRow,
  box: HTMLInputElement,
): Promise<PostReplyRow | undefined> {
  const text = box.value.trim();
  if (!check(box, text !== '', msgs.msgEntrRspnse)) return undefined;
  const request = postActionRecord('reply', post.ID, text);
  if (!(await save(ManagePostAQuestionMessage, request, { failText: msgs.msgFailSaveRspnse })))
    return undefined;
  box.value = '';
  box.blur();
  const user = ownRecord();
  return {
    ID: 0,
    UID: Number(core.m_strUserId),
    N: stored.read('UName') ?? '',
    IU: user?.UIP ?? '',
    IC: user?.IC ?? 0,
    PT: isProfessional() ? 1 : 0,
    QA: request.QuestionText,
    DT: '',
  };
}
