/** The parts that a post's row and its detail share. A missing or malformed field gives an empty cell. */
import { Audience, type ClassifiedPostRow, type PosterFriendRow, PostStatus } from '../../api/classifieds.ts';
import { unescapeText } from '../../api/envelope.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { recordsIn } from '../../core/server.ts';
import { parseJson } from '../../core/store.ts';
import { trimmed } from '../../core/text.ts';
import { numberOf, textOf } from '../../core/values.ts';
import { isOwn } from '../../discovery/rows.ts';

/** What can be done with a post, by its id. */
export interface PostTaps {
  GetQorAFullPostInfo(id: number): unknown;
  GetQAPreferredByDetails(id: number): unknown;
  QandAShareScreen(id: number): unknown;
  UpdateQorAdFlag(id: number): unknown;
  DeleteQorAdIDFromList(id: number): unknown;
  UpdateQorAStatus(id: number, action: OwnPostAction): unknown;
}

export type OwnPostAction = 'disableReplies' | 'delete';

export const tap = tapFor<PostTaps>();

export function idOf({ ID }: ClassifiedPostRow): number {
  return numberOf(ID);
}

export function postedOn(time: string): Markup {
  return html`<p><i class="icon" data-icon="clock"></i><span>Posted&nbsp;On&nbsp;${trimmed(time)}</span></p>`;
}

/** However the post was opened: only its poster can edit, close or delete it. */
export function isOwnPost({ UID }: ClassifiedPostRow): boolean {
  return isOwn({ UI: UID });
}

/** The user's friends who know a poster who is no friend. The list may be percent-encoded. */
export function friendsOfPoster({ SFF, FF }: ClassifiedPostRow): PosterFriendRow[] {
  if (numberOf(SFF) !== Audience.friendsOfFriends && numberOf(SFF) !== Audience.everyone) return [];
  return recordsIn(parseJson(FF) ?? parseJson<PosterFriendRow[]>(unescapeText(textOf(FF))));
}

/** "(Known to Arjun Rao & 2 more...)", which opens the list of those friends. */
export function PrepareQAFandFUsersUI(post: ClassifiedPostRow): Markup {
  const friends = friendsOfPoster(post);
  const name = trimmed(friends[0]?.PB);
  if (!name) return html``;
  const others = friends.length > 1 && html` &amp; <b>${friends.length - 1} more...</b>`;
  return html`<button class="known-to" ${tap('GetQAPreferredByDetails', idOf(post))}><i class="icon" data-icon="people"></i><span>(Known to ${name}${others})</span></button>`;
}

export function postMenu(post: ClassifiedPostRow): Markup {
  const id = idOf(post);
  const entry = (label: string, icon: string, action: Markup) =>
    html`<li><button class="row" ${action}><i class="icon" data-icon="${icon}"></i>${label}</button></li>`;
  const done = html`disabled`;
  const entries = isOwnPost(post)
    ? [
        takesReplies(post)
          ? entry('Disable Replies', 'message', tap('UpdateQorAStatus', id, 'disableReplies'))
          : entry('Replies Disabled', 'message', done),
        entry('Delete', 'trash', tap('UpdateQorAStatus', id, 'delete')),
      ]
    : [
        numberOf(post.S) > 0
          ? entry('Post Flagged', 'flag', done)
          : entry('Report', 'flag', tap('UpdateQorAdFlag', id)),
        entry('Delete', 'trash', tap('DeleteQorAdIDFromList', id)),
      ];
  return html`<details class="more"><summary aria-label="More"><i class="icon" data-icon="more"></i></summary><ul>${entries}</ul></details>`;
}

function takesReplies({ ST }: ClassifiedPostRow): boolean {
  return numberOf(ST) > 0 && numberOf(ST) !== PostStatus.repliesDisabled;
}

/** Shares, replies and views. In a row, the replies open the post. */
export function counters(post: ClassifiedPostRow, place: 'row' | 'detail'): Markup {
  const counter = (icon: string, count: number, label: string) =>
    html`<span><i class="icon" data-icon="${icon}"></i><b>${numberOf(count) > 0 && count}</b></span> ${label}`;
  const replies = counter('message', post.RC, 'Replies');
  return html`<div class="post-counters">
    <button ${tap('QandAShareScreen', idOf(post))}>${counter('share', post.SHC, 'Share on WhatsApp')}</button>
    ${place === 'row' ? html`<button ${tap('GetQorAFullPostInfo', idOf(post))}>${replies}</button>` : html`<div>${replies}</div>`}
    <div>${counter('eye', post.VC, 'Views')}</div>
  </div>`;
}
