/** The parts that a post's row and its detail share. */
import { Audience, type ClassifiedPostRow, PostStatus } from '../../api/classifieds.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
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

export function postedOn(time: string): Markup {
  return html`<p><i class="icon" data-icon="clock"></i><span>Posted&nbsp;On&nbsp;${time}</span></p>`;
}

/** However the post was opened: only its poster can edit, close or delete it. */
export function isOwnPost({ UID }: ClassifiedPostRow): boolean {
  return isOwn({ UI: UID });
}

/** The user's friends who know a poster who is no friend. */
export function friendsOfPoster({ SFF, FF }: ClassifiedPostRow): ClassifiedPostRow['FF'] {
  return SFF === Audience.friends ? [] : FF;
}

/** "(Known to Arjun Rao & 2 more...)", which opens the list of those friends. */
export function PrepareQAFandFUsersUI(post: ClassifiedPostRow): Markup {
  const friends = friendsOfPoster(post);
  const name = friends[0]?.PB;
  if (!name) return html``;
  const others = friends.length > 1 && html` &amp; <b>${friends.length - 1} more...</b>`;
  return html`<button class="known-to" ${tap('GetQAPreferredByDetails', post.ID)}><i class="icon" data-icon="people"></i><span>(Known to <span class="person">${name}</span>${others})</span></button>`;
}

export function postMenu(post: ClassifiedPostRow): Markup {
  const { ID } = post;
  const entry = (label: string, icon: string, action: Markup) =>
    html`<li><button class="row" ${action}><i class="icon" data-icon="${icon}"></i>${label}</button></li>`;
  const done = html`disabled`;
  const entries = isOwnPost(post)
    ? [
        takesReplies(post)
          ? entry('Disable Replies', 'message', tap('UpdateQorAStatus', ID, 'disableReplies'))
          : entry('Replies Disabled', 'message', done),
        entry('Delete', 'trash', tap('UpdateQorAStatus', ID, 'delete')),
      ]
    : [
        post.S > 0
          ? entry('Post Flagged', 'flag', done)
          : entry('Report', 'flag', tap('UpdateQorAdFlag', ID)),
        entry('Delete', 'trash', tap('DeleteQorAdIDFromList', ID)),
      ];
  return html`<details class="more"><summary aria-label="More"><i class="icon" data-icon="more"></i></summary><ul>${entries}</ul></details>`;
}

function takesReplies({ ST }: ClassifiedPostRow): boolean {
  return ST > 0 && ST !== PostStatus.repliesDisabled;
}

/** Shares, replies and views. In a row, the replies open the post. */
export function counters(post: ClassifiedPostRow, place: 'row' | 'detail'): Markup {
  const counter = (icon: string, count: number, label: string) =>
    html`<span><i class="icon" data-icon="${icon}"></i><b>${count > 0 && count}</b></span> ${label}`;
  const replies = counter('message', post.RC, 'Replies');
  return html`<div class="post-counters">
    <button ${tap('QandAShareScreen', post.ID)}>${counter('share', post.SHC, 'Share on WhatsApp')}</button>
    ${place === 'row' ? html`<button ${tap('GetQorAFullPostInfo', post.ID)}>${replies}</button>` : html`<div>${replies}</div>`}
    <div>${counter('eye', post.VC, 'Views')}</div>
  </div>`;
}
