/** The user's own review of a professional: the way to write one, the review itself, and the form for both. */
import {
  LONGEST_REVIEW_OR_REPLY,
  ManageReviewInfo,
  ReviewAction,
  type ReviewRow,
  reviewRows,
} from '../api/reviews.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { check } from '../core/forms.ts';
import { html, type Markup, show } from '../core/markup.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { save } from '../core/server.ts';
import { stored } from '../core/store.ts';
import { withBreakMarks } from '../core/text.ts';
import { bindTypingRules, typing } from '../device/typingRules.ts';
import type { ServerContent } from '../shell/serverContent.ts';
import type { View } from '../shell/view.ts';
import { ownReview, replyBubble } from './block.ts';
import type { Provider, Ratings } from './requests.ts';
import { starPicker } from './stars.ts';
import { reviews } from './state.ts';

/** The place of the user's own review: the review itself, or the way to write one. The form takes its place. */
export function ownReviewPlace(saved: ReviewRow | undefined, replyAuthor: string): Markup {
  return html`<div id="divCurrUsrRvwDsply">${saved ? card(saved, replyAuthor) : writeButton}</div>`;
}

export function ownReviewTaps(
  view: View,
  provider: Provider,
  ratings: ServerContent<Ratings>,
  afterSave: () => Promise<void>,
) {
  function OpenReviewDiv(): HTMLTextAreaElement {
    const { own, summary } = ratings.data ?? {};
    show(view.find('#divCurrUsrRvwDsply'), form(own, summary?.ProviderName ?? ''));
    const box = view.find<HTMLTextAreaElement>('#txtReviewText');
    box.value = own?.Review ?? '';
    bindTypingRules(view.root, {
      txtReviewText: { ...typing.freeText, longest: LONGEST_REVIEW_OR_REPLY, counter: 'spnRevCharCount' },
    });
    // Not the text box: the keyboard would cover the stars, which come first.
    view.find('.star-picker').focus();
    return box;
  }

  async function SaveReviewInfo(): Promise<void> {
    const picker = view.find('.star-picker');
    const Rating = Number(picker.querySelector<HTMLInputElement>(':checked')?.value ?? 0);
    if (!check(picker, Rating > 0, m_arrMsgs.msgEntrRating)) return;
    const Review = view.find<HTMLTextAreaElement>('#txtReviewText').value;
    const saved = ratings.data?.own;
    const id = await send(provider, saved, Rating, withBreakMarks(Review));
    if (id === undefined) return;
    // Shown at once, so that a failed reload doesn't leave the form open as if nothing was saved.
    const before = saved ?? { CustomerName: stored.read('UName') };
    const [own] = reviewRows.read([{ ...before, Rating, Review, PVRID: id || saved?.PVRID }]);
    ratings.show({ ...ratings.data, own });
    await afterSave();
  }

  return {
    OpenReviewDiv,
    EditReview: () => OpenReviewDiv().focus(),
    ClearReviewInfo: OpenReviewDiv,
    SaveReviewInfo,
  };
}

/** Saves a new review or a change to the saved one, and gives its id; undefined if it wasn't saved. */
async function send(
  { ProviderId, nProfessionType }: Provider,
  saved: ReviewRow | undefined,
  nRating: number,
  strReview: string,
): Promise<number | undefined> {
  const nAutoID = saved?.PVRID ?? 0;
  const nActionFlag = nAutoID ? ReviewAction.edit : ReviewAction.add;
  const reply = await save(
    ManageReviewInfo,
    { nProfessionType, PreferedUserId: ProviderId, nRating, strReview, nAnmsUsr: 0, nAutoID, nActionFlag },
    { onRefusal: () => ZNAlert(m_arrMsgs.msgRvwFail) },
  );
  if (!reply) return undefined;
  ZNAlert(saved ? m_arrMsgs.msgRvwUpdSucc : m_arrMsgs.msgRvwSveSucc);
  reviews.m_nNewAutoId = reply.reviewId;
  return reply.reviewId;
}

const writeButton = html`<button class="primary" data-tap="OpenReviewDiv"><i class="icon" data-icon="edit"></i>Write a review</button>`;

function card(row: ReviewRow, replyAuthor: string): Markup {
  return html`<div class="card review own settles">
    ${ownReview(row)}
    <button class="edit-btn" data-tap="EditReview">Edit</button>
    ${replyBubble(row, replyAuthor)}
  </div>`;
}

function form(saved: ReviewRow | undefined, replyAuthor: string): Markup {
  return html`<div class="card review-form settles">
    ${saved && html`<b class="person">${saved.CustomerName} (You)</b>`}
    ${starPicker(saved?.Rating ?? 0)}
    <textarea id="txtReviewText" rows="5" aria-label="Your review" placeholder="Write your review here..."></textarea>
    <p id="spnRevCharCount" class="counter"></p>
    <p id="lblNoRvwSlctd" class="error" role="alert"></p>
    <div class="buttons">
      ${!saved && html`<button data-tap="ClearReviewInfo">Clear</button>`}
      <button id="btnSaveRvw" class="primary" data-tap="SaveReviewInfo">Save</button>
    </div>
    ${saved && replyBubble(saved, replyAuthor)}
  </div>`;
}
