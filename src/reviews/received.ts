/** The "Reviews" tab of "Recommendations & Reviews": what users wrote about the professional, and the replies. */
import { LONGEST_REVIEW_OR_REPLY, ManageReplyInfo, type ReviewRow } from '../api/reviews.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { checkFilled } from '../core/forms.ts';
import { html, type Markup, show, tapFor } from '../core/markup.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { save } from '../core/server.ts';
import { core } from '../core/state.ts';
import { stored } from '../core/store.ts';
import { withBreakMarks } from '../core/text.ts';
import { isOwn } from '../discovery/rows.ts';
import markup from '../screens/MReplyReviews.htm?raw';
import { showpage } from '../shell/screens.ts';
import { ServerContent } from '../shell/serverContent.ts';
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
  const provider = { ProviderId: Number(core.m_strUserId), nProfessionType: 0 };
  /** What was typed into boxes that were closed unsaved, by review id. */
  const drafts = new Map<number, string>();
  let openId: number | undefined;

  const ratings = new ServerContent(view.find('#divReplyRatings'), view, {
    load: (signal) => GetRatingForPrfsnlDtls(provider, { signal }),
    draw: overview,
    failText: 'The ratings could not be loaded.',
  });
  const reviews = new ServerContent(view.find('#divRplyOtherRvws'), view, {
    load: (signal) => GetUserReviewsForProvider(provider, signal),
    draw(rows) {
      keepDraft();
      return reviewList(rows, (row) => html`<div class="answer">${closedAnswer(row)}</div>`);
    },
    failText: 'The reviews could not be loaded.',
  });

  const rowWith = (id: number | undefined) => reviews.data?.find(({ PVRID }) => PVRID === id);
  const answerOf = (id: number) => view.find(`[data-review="${id}"] .answer`);
  const replyBox = () => view.find<HTMLTextAreaElement>('textarea');

  function keepDraft(): void {
    if (openId !== undefined) drafts.set(openId, replyBox().value);
    openId = undefined;
  }

  function ShowReplyTextBoxToReply(id: number): void {
    const open = rowWith(openId);
    keepDraft();
    if (open) show(answerOf(open.PVRID), closedAnswer(open));
    openId = id;
    show(answerOf(id), replyForm(id));
    replyBox().value = drafts.get(id) ?? rowWith(id)?.Reply ?? '';
    replyBox().focus();
  }

  async function SaveReplyReviewInfo(id: number): Promise<void> {
    const box = replyBox();
    if (!checkFilled(box, m_arrMsgs.msgPlsEnterRplyMsg)) return;
    const Reply = box.value;
    const onRefusal = () => {
      ZNAlert(m_arrMsgs.msgReplyFail);
      box.focus();
    };
    const request = { ReviewId: id, strReply: withBreakMarks(Reply) };
    if (!(await save(ManageReplyInfo, request, { onRefusal }))) return;
    // Shown at once, in case the reload fails; the reload adds the date.
    reviews.show((reviews.data ?? []).map((row) => (row.PVRID === id ? { ...row, Reply, URD: '' } : row)));
    drafts.delete(id);
    await reviews.reload();
  }

  return {
    start: () => Promise.all([ratings.open(), reviews.open()]),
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
  const openBox = tap('ShowReplyTextBoxToReply', row.PVRID);
  return html`${replyBubble(row, stored.read('UName') ?? '')}${
    !isOwn({ UI: row.CustomerID }) && html`<button class="reply-btn" ${openBox}>Reply</button>`
  }`;
}

function replyForm(id: number): Markup {
  return html`<textarea rows="6" data-longest="${LONGEST_REVIEW_OR_REPLY}" aria-label="Your reply" placeholder="Write your reply here..."></textarea>
    <span class="soft">${LONGEST_REVIEW_OR_REPLY} characters limit</span>
    <button class="reply-btn primary settles" ${tap('SaveReplyReviewInfo', id)}>Save</button>`;
}
