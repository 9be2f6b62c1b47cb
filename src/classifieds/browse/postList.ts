/** The rows of All Classifieds and of Your Posts, and the posts behind them. */
import './posts.css';
import type { ClassifiedPostRow } from '../../api/classifieds.ts';
import { append, html, type Markup, show } from '../../core/markup.ts';
import { trimmed } from '../../core/text.ts';
import type { View } from '../../shell/view.ts';
import type { Frame } from '../frame.ts';
import { type OnChange, postActions } from './actions.ts';
import { counters, idOf, type PostTaps, PrepareQAFandFUsersUI, postedOn, postMenu, tap } from './cells.ts';
import { GetQorAFullPostInfo } from './detail.ts';
import { byline } from './facts.ts';

/** Groups far from the screen are not rendered. Skipping single rows would cost time for each on every frame. */
const ROWS_PER_GROUP = 10;

interface ListOptions {
  /** Your Posts: the rows don't name their poster. */
  isOwn: boolean;
  /** Runs after a post was hidden, closed or deleted. Its row is gone by then. */
  removed(): unknown;
}

/** Draws into the pane's `.post-list`. */
export function postList(frame: Frame, pane: View, { isOwn, removed }: ListOptions) {
  const list = pane.find('.post-list');
  const posts = new Map<number, ClassifiedPostRow>();
  const postWith = (id: number) => posts.get(id) as ClassifiedPostRow;
  let wasActedOn = false;

  const changed: OnChange = (post, change) => {
    const row = list.querySelector(`[id="div_${idOf(post)}"]`);
    if (!row || pane.signal.aborted) return;
    wasActedOn ||= change !== 'replies';
    if (change === 'replies' || change === 'reported') return show(row, cellsOf(post, isOwn));
    (row.matches(':only-child') ? row.parentElement : row)?.remove();
    posts.delete(idOf(post));
    removed();
  };

  const taps: PostTaps = {
    ...postActions(pane, postWith, changed),
    GetQorAFullPostInfo: (id) => GetQorAFullPostInfo(frame, postWith(id), { signal: pane.signal, changed }),
  };

  return {
    taps,
    isEmpty: () => posts.size === 0,
    wasActedOn: () => wasActedOn,
    /** A post that is shown already is skipped: new posts push the older ones onto the next page. */
    add(page: ClassifiedPostRow[]): void {
      const rows = page.flatMap((post) => {
        if (posts.has(idOf(post))) return [];
        posts.set(idOf(post), post);
        return html`<li id="div_${idOf(post)}" class="post post-about">${cellsOf(post, isOwn)}</li>`;
      });
      for (let first = 0; first < rows.length; first += ROWS_PER_GROUP) {
        append(list, html`<ul class="posts">${rows.slice(first, first + ROWS_PER_GROUP)}</ul>`);
      }
    },
    clear(): void {
      posts.clear();
      list.replaceChildren();
    },
  };
}

function cellsOf(post: ClassifiedPostRow, isOwn: boolean): Markup {
  const about = isOwn
    ? html`<p><i class="icon" data-icon="list"></i><span><b>Category : </b>${trimmed(post.QAC)}</span></p>${postedOn(post.DT)}`
    : html`<p><i class="icon" data-icon="person"></i><span>${byline(trimmed(post.N), post)}</span></p>
      ${PrepareQAFandFUsersUI(post)}${postedOn(post.COD)}`;
  return html`<button class="post-title" ${tap('GetQorAFullPostInfo', idOf(post))}>${trimmed(post.QT)}</button>
    ${postMenu(post)}${about}${counters(post, 'row')}`;
}
