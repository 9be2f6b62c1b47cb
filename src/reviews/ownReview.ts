/** The user's own review of a professional: the way to write one, the review itself, and the form for both. */
import { LONGEST_REVIEW, ManageReviewInfo, ReviewAction, type ReviewRow } from '../api/reviews.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { check } from '../core/forms.ts';
import { html, type Markup, show } from '../core/markup.ts';
import { m_arrMsgs } from '../core/messages/common.ts';
import { noErrorIn, save } from '../core/server.ts';
import { stored } from '../core/store.ts';
import { withBreakMarks, withLineFeeds } from '../core/text.ts';
import { numberOf, wholeNumber } from '../core/values.ts';
import { bindTypingRules, typing } from '../device/typingRules.ts';
import type { View } from '../shell/view.ts';
import { ownReview, replyBubble } from './block.ts';
import type { Provider } from './requests.ts';
import { starPicker } from './stars.ts';
import { reviews } from './state.ts';

type Review = Partial<ReviewRow>;

export function ownReviewBlock(view: View, provider: Provider, afterSave: () => Promise<void>) {
  const newReview = view.find('#divCurrUsrNewRvw');
  const savedReview = view.find('#divCurrUsrRvwDsply');
  let saved: Review | undefined;
  let replyAuthor = '';

  function showSaved(row: Review | undefined, author: string): void {
    saved = row;
    replyAuthor = author;
    show(newReview, row ? html`` : writeButton);
    show(savedReview, row ? card(row, author) : html``);
  }

  /** Opens the form: in the place of the saved review, or empty for a new one. */
  function OpenReviewDiv(): HTMLTextAreaElement {
    view.find('#divNoRatings').hidden = true;
    show(saved ? savedReview : newReview, form(saved, replyAuthor));
    const box = view.find<HTMLTextAreaElement>('#txtReviewText');
    box.value = withLineFeeds(saved?.Review);
    bindTypingRules(view.root, {
      txtReviewText: { ...typing.freeText, longest: LONGEST_REVIEW, counter: 'spnRevCharCount' },
    });
    // Not the text box: the keyboard would cover the stars, which come first.
    view.find('.star-picker').focus();
    return box;
  }

  async function SaveReviewInfo(): Promise<void> {
    const picker = view.find('.star-picker');
    const rating = numberOf(picker.querySelector<HTMLInputElement>(':checked')?.value);
    if (!check(picker, rating > 0, m_arrMsgs.msgEntrRating)) return;
    const text = withBreakMarks(view.find<HTMLTextAreaElement>('#txtReviewText').value);
    const id = await send(provider, saved, rating, text);
    if (id === undefined) return;
    // Shown at once, so that a failed reload doesn't leave the form open as if nothing was saved.
    const row = { CustomerName: stored.read('UName') ?? '', ...saved, Rating: rating, Review: text };
    showSaved({ ...row, PVRID: id || saved?.PVRID }, replyAuthor);
    await afterSave();
  }

  return {
    show: showSaved,
    taps: {
      OpenReviewDiv,
      EditReview: () => OpenReviewDiv().focus(),
      ClearReviewInfo: OpenReviewDiv,
      SaveReviewInfo,
    },
  };
}

/** Saves a new review or a change to the saved one, and gives its id; undefined if it wasn't saved. */
async function send(
  { ProviderId, nProfessionType }: Provider,
  saved: Review | undefined,
  nRating: number,
  strReview: string,
): Promise<number | undefined> {
  const nAutoID = numberOf(saved?.PVRID);
  const nActionFlag = nAutoID ? ReviewAction.edit : ReviewAction.add;
  const reply = await save(
    ManageReviewInfo,
    { nProfessionType, PreferedUserId: ProviderId, nRating, strReview, nAnmsUsr: 0, nAutoID, nActionFlag },
    { isSaved: noErrorIn(2), onRefusal: () => ZNAlert(m_arrMsgs.msgRvwFail) },
  );
  if (!reply) return undefined;
  ZNAlert(saved ? m_arrMsgs.msgRvwUpdSucc : m_arrMsgs.msgRvwSveSucc);
  reviews.m_nNewAutoId = wholeNumber(reply[1]);
  return reviews.m_nNewAutoId;
}

const writeButton = html`<button class="primary" data-tap="OpenReviewDiv"><i class="icon" data-icon="edit"></i>Write a review</button>`;

function card(row: Review, replyAuthor: string): Markup {
  return html`<div class="card review own settles">
    ${ownReview(row)}
    <button class="edit-btn" data-tap="EditReview">Edit</button>
    ${replyBubble(row, replyAuthor)}
  </div>`;
}

function form(saved: Review | undefined, replyAuthor: string): Markup {
  return html`<div class="card review-form settles">
    ${saved && html`<b>${saved.CustomerName} (You)</b>`}
    ${starPicker(wholeNumber(saved?.Rating))}
    <textarea id="txtReviewText" rows="5" aria-label="Your review" placeholder="Write your review here..."></textarea>
    <p class="counter"><span id="spnRevCharCount"></span>/${LONGEST_REVIEW}</p>
    <p id="lblNoRvwSlctd" class="error" role="alert"></p>
    <div class="buttons">
      <button id="btnSaveRvw" class="primary" data-tap="SaveReviewInfo">Save</button>
      ${!saved && html`<button data-tap="ClearReviewInfo">Clear</button>`}
    </div>
    ${saved && replyBubble(saved, replyAuthor)}
  </div>`;
}
