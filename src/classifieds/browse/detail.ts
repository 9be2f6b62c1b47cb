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
import { acceptedRows, callServer } from '../../core/server.ts';
import { core, Env, phone } from '../../core/state.ts';
import { trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { fnGetCurrentDateFromSrv } from '../../device/dates/fields.ts';
import { callLinks } from '../../places/businessLocations.ts';
import fragment from '../../screens/MQRPostDetail.htm?raw';
import type { Behaviour, View } from '../../shell/view.ts';
import { categoryNamed } from '../categories.ts';
import type { Frame } from '../frame.ts';
import { areCategoriesKnown } from '../masters.ts';
import { type OnChange, postActions } from './actions.ts';
import { counters, isOwnPost, PrepareQAFandFUsersUI, postedOn, postMenu } from './cells.ts';
import { byline, calendarOf, type FactStyle, factsOf, paragraph, picturesOf } from './facts.ts';
import { personName, QorAd_GetDetailedResponse, QorAd_RespondRequest, replyRows } from './replies.ts';
import { slideshow, slideTaps } from './slideshow.ts';

const tap = tapFor<{ editPost(): void; fnQOAopen(): void }>();

/** What a post is opened from. */
export interface PostSource {
  /** Aborted once the source is left. */
  signal: AbortSignal;
  changed: OnChange;
}

/** Shows the post once its replies have arrived. After a failure the screen stays as it is. */
export async function GetQorAFullPostInfo(
  frame: Frame,
  post: ClassifiedPostRow,
  source: PostSource,
  posterId = numberOf(post.UID),
): Promise<void> {
  const [replies, isLayoutKnown] = await Promise.all([
    QorAd_GetDetailedResponse(post, source.signal, posterId),
    areCategoriesKnown(source.signal),
  ]);
  if (!replies || source.signal.aborted) return;
  if (!isLayoutKnown) return ZNAlert(msgs.msgFailGetDetailedInfo);
  frame.load('detail', trimmed(post.QAC), fragment, (pane) => openDetail(frame, pane, post, replies, source));
}

/** Opens a post by its id, or the server's notice if it is gone. */
export function openNotifiedPost(frame: Frame, id: number): void {
  frame.load('detail', '', '', (pane) => ({ start: () => fetchNotifiedPost(frame, pane, id) }));
}

async function fetchNotifiedPost(frame: Frame, pane: View, QorAdID: number): Promise<void> {
  const { signal } = pane;
  const reply = await callServer(GetFullPostDetailsOnNtfcn, { QorAdID }, { signal });
  if (!reply) return;
  const [post] = acceptedRows(reply);
  if (!post) return ZNAlert(msgs.msgFailGetDetailedInfo);
  if (numberOf(post.ST) >= 0) {
    return GetQorAFullPostInfo(frame, post, { signal, changed() {} }, numberOf(core.m_strUserId));
  }
  frame.setTitle('detail', trimmed(post.QAC));
  show(pane.root, html`<div class="empty">${paragraph(post.QA)}</div>`);
}

function openDetail(
  frame: Frame,
  pane: View,
  post: ClassifiedPostRow,
  replies: PostReplyRow[],
  source: PostSource,
): Behaviour {
  const form = pane.find('form');

  function countReplies(count: number): void {
    if (count === post.RC) return;
    post.RC = count;
    source.changed(post, 'replies');
  }

  function showReplies(rows: PostReplyRow[]): void {
    replies = rows;
    countReplies(replies.length);
    show(pane.find('#divQRRespnsesInfo'), replyRows(replies));
    show(pane.find('.post-footer'), html`${counters(post, 'detail')}${postMenu(post)}`);
  }

  async function reply(): Promise<void> {
    const own = await QorAd_RespondRequest(post, pane.find('#txtRespondRequest'));
    if (!own) return;
    // Shown at once, in case the replies can't be loaded again.
    showReplies([...replies, own]);
    const reloaded = await QorAd_GetDetailedResponse(post, pane.signal);
    if (!reloaded) return;
    showReplies(reloaded);
    window.scrollTo(0, 0);
  }

  const leaveAfter: OnChange = (_, change) => {
    if (!pane.signal.aborted) frame.go.back();
    source.changed(post, change);
  };

  show(pane.find('#divQRDetailPostInfo'), PrepareQRPostInDetail(post));
  showReplies(replies);
  form.hidden = numberOf(post.ST) === PostStatus.repliesDisabled;
  form.addEventListener('submit', (event) => {
    event.preventDefault();
    whileDisabled(pane.find('#btnSaveRR'), reply);
  });
  return {
    taps: {
      ...postActions(pane, () => post, leaveAfter),
      ...slideTaps(pane),
      editPost: () => frame.go.edit(post),
      fnQOAopen: () => openMap(post),
    },
  };
}

function PrepareQRPostInDetail(post: ClassifiedPostRow): Markup {
  const isOwn = isOwnPost(post);
  const facts = factsOf(post, withLinks(post));
  const poster = html`<p><i class="icon" data-icon="person"></i><span>${byline(personName(post), post)}</span></p>
    ${facts && PrepareQAFandFUsersUI(post)}`;
  return html`${slideshow(picturesOf(post))}
    <header class="post-about"><h2>${trimmed(post.QT)}</h2>${!isOwn && poster}${postedOn(post.DT)}</header>
    ${facts}
    ${isOwn && isEditable(post) && html`<button ${tap('editPost')}><i class="icon" data-icon="edit"></i>Edit Post</button>`}
    ${facts ? paragraph(post.QA) : calendarOf(post)}
    <footer class="post-footer"></footer>`;
}

/** An event can't be edited after its first day. */
function isEditable({ QC, DT1 }: ClassifiedPostRow): boolean {
  return categoryNamed(QC) !== Category.events || !trimmed(DT1) || trimmed(DT1) >= fnGetCurrentDateFromSrv();
}

function withLinks({ LAT, LON }: ClassifiedPostRow): FactStyle {
  const map = html`<span class="map-link">(<button class="link" ${tap('fnQOAopen')}>Map</button>)</span>`;
  return {
    place: (text) => (numberOf(LAT) || numberOf(LON) ? html`${text} ${map}` : text),
    numbers: callLinks,
  };
}

/** Hands the place to the phone's map application; a browser has none. */
function openMap({ LAT, LON }: ClassifiedPostRow): void {
  const point = `${numberOf(LAT)},${numberOf(LON)}`;
  if (core.m_nEnv === Env.AndroidApp) phone.openOutside(`geo:0,0?q=${point}`);
  if (core.m_nEnv === Env.IosApp) phone.openOutside(`maps://?q=${point}`);
}
