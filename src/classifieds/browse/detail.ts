/** A post in full, with its replies. */
import './detail.css';
import {
  Category,
  type ClassifiedPostRow,
  GetFullPostDetailsOnNtfcn,
  type PostReplyRow,
  PostStatus,
} from '../../api/classifieds.ts';
import { whileDisabled } from '../../core/busy.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../core/messages/classifieds.ts';
import { callServer } from '../../core/server.ts';
import { core, Env, phone } from '../../core/state.ts';
import { fnGetCurrentDateFromSrv } from '../../device/dates/fields.ts';
import { callLinks } from '../../places/businessLocations.ts';
import fragment from '../../screens/MQRPostDetail.htm?raw';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, View } from '../../shell/view.ts';
import { categoryNamed } from '../categories.ts';
import type { Frame } from '../frame.ts';
import { areCategoriesKnown } from '../masters.ts';
import { type PostSource, postActions } from './actions.ts';
import { counters, isOwnPost, PrepareQAFandFUsersUI, postedOn, postMenu } from './cells.ts';
import { byline, calendarOf, type FactStyle, factsOf, paragraph } from './facts.ts';
import { personName, QorAd_GetDetailedResponse, QorAd_RespondRequest, replyRows } from './replies.ts';
import { slideshow, slideTaps } from './slideshow.ts';

/**
 * Opens a post either from a list or by its id alone, and draws it with its replies, a reply box
 * and its actions. Both ways fetch the replies and make sure the categories are known first, then
 * meet in openDetail. The post object is shared with the list it came from, so a new reply count
 * is written into it and reported through the source, which redraws the row. Actions that change
 * the post go through a second source that first leaves the detail.
 */
const tap = tapFor<{ editPost(): void; fnQOAopen(): void }>();

/** Opens a post over its list, once its replies have arrived. After a failure, which is told, the list stays. */
export async function GetQorAFullPostInfo(
  frame: Frame,
  post: ClassifiedPostRow,
  source: PostSource,
): Promise<void> {
  const { signal } = frame.panes;
  // Both requests run at once. They hang on the signal of the panes, since the detail's own pane
  // doesn't exist yet.
  const [replies, isLayoutKnown] = await Promise.all([
    QorAd_GetDetailedResponse(post, { signal, tellsFailure: true }, post.UID),
    areCategoriesKnown(signal),
  ]);
  if (!replies) return;
  if (!isLayoutKnown) return ZNAlert(msgs.msgFailGetDetailedInfo);
  frame.panes.cover('detail', fragment, (pane) => openDetail(frame, pane, post, replies, source));
}

/** Opens a post by its id, or the server's notice if it is gone. */
export function openNotifiedPost(frame: Frame, QorAdID: number): void {
  const { panes } = frame;
  panes.load('detail', '<div class="notified"></div>', (pane) => {
    const found = new ServerContent(pane.find('.notified'), pane, {
      load: (signal) => fetchNotifiedPost(QorAdID, signal),
      // Draws only the notice for a post without replies. With replies it draws nothing, because
      // the whole pane is about to be replaced.
      draw: ({ post, replies }) => html`${!replies && html`<div class="empty">${paragraph(post.QA)}</div>`}`,
      shown({ post, replies }) {
        if (!replies) return panes.setTitle('detail', post.QAC);
        // There is no list behind a post opened this way, so nothing has to be updated.
        const source = { expire() {}, changed() {} };
        panes.load('detail', fragment, (detail) => openDetail(frame, detail, post, replies, source));
      },
      failText: msgs.msgFailGetDetailedInfo,
    });
    return { start: found.open };
  });
}

/** A post that is gone has no replies. */
async function fetchNotifiedPost(QorAdID: number, signal: AbortSignal) {
  const [post] = (await callServer(GetFullPostDetailsOnNtfcn, { QorAdID }, { signal }))?.posts ?? [];
  if (!post) return undefined;
  // A negative status returns the post without the replies key, which is how the caller tells a
  // notice from a post to open. An empty replies array still opens the detail.
  if (post.ST < 0) return { post };
  const replies = await QorAd_GetDetailedResponse(post, { signal }, Number(core.m_strUserId));
  return replies && (await areCategoriesKnown(signal)) ? { post, replies } : undefined;
}

/**
 * The replies have been loaded already and are passed in, so opening sends no second request; the
 * load below serves later reloads.
 */
function openDetail(
  frame: Frame,
  pane: View,
  post: ClassifiedPostRow,
  loaded: PostReplyRow[],
  { expire, changed }: PostSource,
): Behaviour {
  const form = pane.find('form');
  const replies = new ServerContent(pane.find('#divQRRespnsesInfo'), pane, {
    load: (signal) => QorAd_GetDetailedResponse(post, { signal }),
    draw: replyRows,
    shown(rows) {
      showCounters(rows.length);
      window.scrollTo(0, 0);
    },
  });

  function showCounters(replyCount: number): void {
    // The count is stored before the list is told, as the list redraws its row from this same
    // object. If the row said 4 and 5 replies arrived, both then show 5.
    if (replyCount !== post.RC) {
      post.RC = replyCount;
      changed(post, 'replies');
    }
    show(pane.find('.post-footer'), html`${counters(post, 'detail')}${postMenu(post)}`);
  }

  function showReplies(rows: PostReplyRow[]): void {
    replies.show(rows);
    showCounters(rows.length);
  }

  async function reply(): Promise<void> {
    // Undefined means the box was empty or saving failed; the replies then stay as they are.
    const own = await QorAd_RespondRequest(post, pane.find('#txtRespondRequest'));
    if (!own) return;
    // Shown at once, in case the replies can't be loaded again.
    showReplies([...(replies.data ?? []), own]);
    await replies.reload();
  }

  // Used for the post's menu and share actions. It goes back to the list before passing the change
  // on, but only while this pane is open, so that a late answer doesn't take the user back from
  // another screen. Reply counts bypass it and use the list's source directly, which keeps the
  // detail open.
  const leaving: PostSource = {
    expire,
    changed(_, change) {
      if (!pane.signal.aborted) frame.go.back();
      changed(post, change);
    },
  };

  frame.leadsToPortal = false;
  frame.panes.setTitle('detail', post.QAC);
  // Must come before showReplies: it creates the footer into which the counters are drawn.
  show(pane.find('#divQRDetailPostInfo'), PrepareQRPostInDetail(post));
  showReplies(loaded);
  form.hidden = post.ST === PostStatus.repliesDisabled;
  form.addEventListener('submit', (event) => {
    // Without this the browser would submit the form itself and leave the page.
    event.preventDefault();
    // The button is disabled while a reply is being sent, so a second press can't send it twice.
    whileDisabled(pane.find('#btnSaveRR'), reply);
  });
  return {
    taps: {
      ...postActions(pane, () => post, leaving),
      ...slideTaps(pane),
      editPost: () => frame.go.edit(post),
      fnQOAopen: () => openMap(post),
    },
  };
}

/**
 * A post outside the known categories has no facts. It gets the calendar layout instead, and the
 * friends who know its poster are left out. The user's own posts name no poster.
 */
function PrepareQRPostInDetail(post: ClassifiedPostRow): Markup {
  const isOwn = isOwnPost(post);
  const facts = factsOf(post, withLinks(post));
  const poster = html`<p><i class="icon" data-icon="person"></i><span>${byline(personName(post), post)}</span></p>
    ${facts && PrepareQAFandFUsersUI(post)}`;
  return html`${slideshow(post.I)}
    <header class="post-about"><h2>${post.QT}</h2>${!isOwn && poster}${postedOn(post.DT)}</header>
    ${facts}
    ${isOwn && isEditable(post) && html`<button ${tap('editPost')}><i class="icon" data-icon="edit"></i>Edit Post</button>`}
    ${facts ? paragraph(post.QA) : calendarOf(post)}
    <footer class="post-footer"></footer>`;
}

/** An event can't be edited after its first day. */
function isEditable({ QC, DT1 }: ClassifiedPostRow): boolean {
  // Posts of other categories, and events without a first day, stay editable. The first day itself
  // still counts as editable.
  return categoryNamed(QC) !== Category.events || !DT1 || DT1 >= fnGetCurrentDateFromSrv();
}

function withLinks({ LAT, LON }: ClassifiedPostRow): FactStyle {
  const map = html`<span class="map-link">(<button class="link" ${tap('fnQOAopen')}>Map</button>)</span>`;
  return {
    // A position of 0,0 counts as none and gets no map link; one coordinate other than zero is
    // enough.
    place: (text) => (LAT || LON ? html`${text} ${map}` : text),
    numbers: callLinks,
  };
}

/** Hands the place to the phone's map application; a browser has none. */
function openMap({ LAT, LON }: ClassifiedPostRow): void {
  // With LAT 17.4 and LON 78.5, Android gets geo:0,0?q=17.4,78.5. The point goes into the query,
  // and the leading 0,0 is only a placeholder.
  const point = `${LAT},${LON}`;
  if (core.m_nEnv === Env.AndroidApp) phone.openOutside(`geo:0,0?q=${point}`);
  if (core.m_nEnv === Env.IosApp) phone.openOutside(`maps://?q=${point}`);
}
