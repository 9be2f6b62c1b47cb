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
import { callServer, rowsIn, save } from '../../core/server.ts';
import { core } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import { trimmed } from '../../core/text.ts';
import { isProfessional, ownRecord } from '../../core/user.ts';
import { numberOf } from '../../core/values.ts';
import { picture } from '../../discovery/cells.ts';
import { idOf } from './cells.ts';

/** Undefined if they didn't arrive. The poster's id marks a new opening of the post. */
export async function QorAd_GetDetailedResponse(
  post: ClassifiedPostRow,
  signal: AbortSignal,
  QandRUserID?: number,
): Promise<PostReplyRow[] | undefined> {
  const reply = await callServer(GetQorAdResponseDetailed, { QorAdID: idOf(post), QandRUserID }, { signal });
  if (reply?.[0] === '1') return rowsIn(reply[1]);
  if (reply) ZNAlert(msgs.msgFailGetDetailedInfo);
  return undefined;
}

export function replyRows(replies: PostReplyRow[]): Markup {
  return html`${replies.map(
    (reply) => html`<li>
      ${picture({ UI: reply.UID, PN: trimmed(reply.N), IU: reply.IU, IC: reply.IC })}
      <div class="reply">${personName(reply)}<p class="multiline">${reply.QA}</p></div>
      <small class="soft">${reply.DT}</small>
    </li>`,
  )}`;
}

/** A professional's name opens their profile. */
export function personName({ UID, N, PT }: Pick<PostReplyRow, 'UID' | 'N' | 'PT'>): Markup {
  if (numberOf(PT) === 0 || !trimmed(N)) return html`<b>${trimmed(N)}</b>`;
  const openProfile = tap('GetFullProfessionalDetails', numberOf(UID), 0, 0, 'QorAdRspnsRslts');
  return html`<button class="link" ${openProfile}>${trimmed(N)}</button>`;
}

/** Sends what the box holds, and empties it once that is saved. Gives the reply's row, without its time. */
export async function QorAd_RespondRequest(
  post: ClassifiedPostRow,
  box: HTMLInputElement,
): Promise<PostReplyRow | undefined> {
  const text = box.value.trim();
  if (!check(box, text !== '', msgs.msgEntrRspnse)) return undefined;
  const request = postActionRecord('reply', idOf(post), text);
  if (!(await save(ManagePostAQuestionMessage, request, { failText: msgs.msgFailSaveRspnse })))
    return undefined;
  box.value = '';
  box.blur();
  const user = ownRecord();
  return {
    ID: 0,
    UID: numberOf(core.m_strUserId),
    N: stored.read('UName') ?? '',
    IU: user?.UIP ?? '',
    IC: numberOf(user?.IC),
    PT: isProfessional() ? 1 : 0,
    QA: request.QuestionText,
    DT: '',
  };
}
