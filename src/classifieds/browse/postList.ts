/** The rows of All Classifieds and of Your Posts, and the posts behind them. */
import './posts.css';
import type { ClassifiedPostRow } from '../../api/classifieds.ts';
import { html, keepFocus, type Markup, show } from '../../core/markup.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import type { Frame } from '../frame.ts';
import { type PostSource, postActions } from './actions.ts';
import { counters, type PostTaps, PrepareQAFandFUsersUI, postedOn, postMenu, tap } from './cells.ts';
import { GetQorAFullPostInfo } from './detail.ts';
import { byline } from './facts.ts';

/** Groups far from the screen are not rendered. Skipping single rows would cost time for each on every frame. */
const ROWS_PER_GROUP = 10;

interface ListOptions {
  /** Your Posts: the rows don't name their poster. */
  isOwn: boolean;
  load(signal: AbortSignal): Promise<ClassifiedPostRow[] | undefined>;
  empty: string;
  shown?(): void;
  /** Runs after a post was hidden, closed or deleted. Its row is gone by then. */
  removed(): unknown;
}

/** Draws into the pane's `.post-list`. */
export function postList(frame: Frame, pane: View, { isOwn, removed, ...content }: ListOptions) {
  const list = pane.find('.post-list');
  const posts = new ServerContent(list, pane, {
    ...content,
    draw: (rows) => html`${groupsOf(rows).map((group) => groupOf(group, isOwn))}`,
  });
  const postWith = (id: number) => posts.data?.find(({ ID }) => ID === id) as ClassifiedPostRow;

  const source: PostSource = {
    expire: posts.expire,
    changed(post, change) {
      const row = list.querySelector(`[id="div_${post.ID}"]`);
      if (!row || pane.signal.aborted) return;
      if (change === 'replies' || change === 'reported') return show(row, cellsOf(post, isOwn));
      keepFocus(list, () => (row.matches(':only-child') ? row.parentElement : row)?.remove());
      posts.data = posts.data?.filter((other) => other !== post);
      removed();
    },
  };

  const taps: PostTaps = {
    ...postActions(pane, postWith, source),
    GetQorAFullPostInfo: (id) => GetQorAFullPostInfo(frame, postWith(id), source),
  };

  return { posts, taps };
}

function groupsOf(rows: ClassifiedPostRow[]): ClassifiedPostRow[][] {
  const groups = Array.from({ length: Math.ceil(rows.length / ROWS_PER_GROUP) });
  return groups.map((_, at) => rows.slice(at * ROWS_PER_GROUP, (at + 1) * ROWS_PER_GROUP));
}

function groupOf(posts: ClassifiedPostRow[], isOwn: boolean): Markup {
  const row = (post: ClassifiedPostRow) =>
    html`<li id="div_${post.ID}" class="post post-about">${cellsOf(post, isOwn)}</li>`;
  return html`<ul class="posts settles">${posts.map(row)}</ul>`;
}

function cellsOf(post: ClassifiedPostRow, isOwn: boolean): Markup {
  const about = isOwn
    ? html`<p><i class="icon" data-icon="list"></i><span><b>Category : </b>${post.QAC}</span></p>${postedOn(post.DT)}`
    : html`<p><i class="icon" data-icon="person"></i><span>${byline(post.N, post)}</span></p>
      ${PrepareQAFandFUsersUI(post)}${postedOn(post.COD)}`;
  return html`<button class="post-title" ${tap('GetQorAFullPostInfo', post.ID)}>${post.QT}</button>
    ${postMenu(post)}${about}${counters(post, 'row')}`;
}
