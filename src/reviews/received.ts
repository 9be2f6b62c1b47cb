/** The "Reviews" tab of "Recommendations & Reviews": what users wrote about the professional, and the replies. */
import { LONGEST_REVIEW, ManageReplyInfo, type ReviewRow } from '../api/reviews.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { checkFilled } from '../core/forms.ts';
import { html, type Markup, show, tapFor } from '../core/markup.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { noErrorIn, save } from '../core/server.ts';
import { core } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { withBreakMarks, withLineFeeds } from '../core/text.ts';
import { numberOf } from '../core/values.ts';
import { isOwn } from '../discovery/rows.ts';
import markup from '../screens/MReplyReviews.htm?raw';
import { showpage } from '../shell/screens.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { figuresOf, ownReview, ratingSummary, replyBubble, reviewList } from './block.ts';
import { GetRatingForPrfsnlDtls, GetUserReviewsForProvider, type Ratings } from './requests.ts';

interface ReplyTaps {
  ShowReplyTextBoxToReply(id: number): unknown;
  SaveReplyReviewInfo(id: number): unknown;
}
const tap = tapFor<ReplyTaps>();

export const receivedReviews: Screen = { markup, open };

function open(view: View): Behaviour {
  const provider = { ProviderId: numberOf(core.m_strUserId), nProfessionType: 0 };
  /** What was typed into boxes that were closed unsaved, by review id. */
  const drafts = new Map<number, string>();
  let rows: ReviewRow[] = [];
  let openId: number | undefined;

  const rowWith = (id: number) => rows.find(({ PVRID }) => numberOf(PVRID) === id);
  const answerOf = (id: number) => view.find(`[data-review="${id}"] .answer`);
  const replyBox = () => view.find<HTMLTextAreaElement>('textarea');

  async function loadRatings(): Promise<void> {
    const ratings = await GetRatingForPrfsnlDtls(provider, { signal: view.signal });
    if (ratings) show(view.find('#divReplyRatings'), overview(ratings));
  }

  async function loadReviews(): Promise<void> {
    const loaded = await GetUserReviewsForProvider(provider, view.signal);
    if (!loaded) return;
    rows = loaded;
    openId = undefined;
    show(
      view.find('#divRplyOtherRvws'),
      reviewList(rows, (row) => html`<div class="answer">${closedAnswer(row)}</div>`),
    );
  }

  function closeBox(): void {
    const row = openId === undefined ? undefined : rowWith(openId);
    openId = undefined;
    if (row) show(answerOf(numberOf(row.PVRID)), closedAnswer(row));
  }

  function ShowReplyTextBoxToReply(id: number): void {
    if (openId !== undefined) drafts.set(openId, replyBox().value);
    closeBox();
    openId = id;
    show(answerOf(id), replyForm(id));
    replyBox().value = drafts.get(id) ?? withLineFeeds(rowWith(id)?.Reply);
    replyBox().focus();
  }

  async function SaveReplyReviewInfo(id: number): Promise<void> {
    const box = replyBox();
    if (!checkFilled(box, m_arrMsgs.msgPlsEnterRplyMsg)) return;
    const strReply = withBreakMarks(box.value);
    const onRefusal = () => {
      ZNAlert(m_arrMsgs.msgReplyFail);
      box.focus();
    };
    const reply = await save(
      ManageReplyInfo,
      { ReviewId: id, strReply },
      { isSaved: noErrorIn(1), onRefusal },
    );
    if (!reply) return;
    // Shown at once, in case the reload fails; the reload adds the date.
    rows = rows.map((row) => (row === rowWith(id) ? { ...row, Reply: strReply, URD: '' } : row));
    drafts.delete(id);
    closeBox();
    await loadReviews();
  }

  return {
    start: () => Promise.all([loadRatings(), loadReviews()]),
    taps: { ShowReplyTextBoxToReply, SaveReplyReviewInfo } satisfies ReplyTaps,
    back: () => showpage('MRecmdUsers.htm'),
  };
}

/** The summary, and the review that the professional wrote about their own profile. */
function overview({ summary, own }: Ratings): Markup {
  const figures = summary && figuresOf(summary);
  const ratings = figures?.average
    ? ratingSummary(figures, html`<b>Total : </b>${figures.total || 'NA'}`)
    : html`<p class="empty">You do not have any ratings/reviews</p>`;
  return html`${summary && ratings}${own && html`<div class="card review">${ownReview(own)}</div>`}`;
}

/** The saved reply, and the button that opens its box. */
function closedAnswer(row: ReviewRow): Markup {
  const openBox = tap('ShowReplyTextBoxToReply', numberOf(row.PVRID));
  return html`${replyBubble(row, stored.read('UName') ?? '')}${
    !isOwn({ UI: row.CustomerID }) && html`<button class="reply-btn" ${openBox}>Reply</button>`
  }`;
}

function replyForm(id: number): Markup {
  return html`<textarea rows="6" data-longest="${LONGEST_REVIEW}" aria-label="Your reply" placeholder="Write your reply here..."></textarea>
    <span class="soft">${LONGEST_REVIEW} characters limit</span>
    <button class="reply-btn primary settles" ${tap('SaveReplyReviewInfo', id)}>Save</button>`;
}
