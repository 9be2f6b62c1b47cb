/** "Ratings and Reviews": one professional's reviews and the user's own, as an overlay. */
import '../screens/MProviderReviews.css';
import { Listing } from '../api/discovery.ts';
import type { RatingSummaryRow } from '../api/reviews.ts';
import { ManageLoadingProgress } from '../core/busy.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { html, type Markup, show } from '../core/markup.ts';
import { m_arrFullDetails } from '../core/messages/discovery.ts';
import { trimmed } from '../core/text.ts';
import { numberOf } from '../core/values.ts';
import { ManageRatingForSlctdUser, picture, type ReviewContext } from '../discovery/cells.ts';
import { isOwn } from '../discovery/rows.ts';
import markup from '../screens/MProviderReviews.htm?raw';
import { isOpen, openOver } from '../shell/screens.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { ManageScreenNavigations } from '../shell/visits.ts';
import { figuresOf, ratingSummary, replyBubble, reviewList } from './block.ts';
import { ownReviewBlock } from './ownReview.ts';
import { GetRatingForPrfsnlDtls, GetUserReviewsForProvider, type Ratings } from './requests.ts';

/** Opens a professional's reviews over the list or card. `subPage` names the opener in the visit report. */
export async function GetReviewInfo(
  userId: number,
  context: ReviewContext,
  listing: number,
  subPage: string,
): Promise<void> {
  if (numberOf(listing) === Listing.listedOnly) return ZNAlert(m_arrFullDetails.MsgRvwNoPrvsn);
  ManageScreenNavigations('MProviderReviews.htm', isOpen('MFriendsResults.htm') ? 'FandF' : subPage);
  await openOver('MProviderReviews.htm', { ...context, PreferredID: numberOf(userId) });
}

export const providerReviews: Screen<ReviewContext> = { markup, open };

function open(view: View, context: ReviewContext): Behaviour {
  const provider = { ProviderId: context.PreferredID, nProfessionType: numberOf(context.ProfType) };
  const ownBlock = ownReviewBlock(view, provider, reloadAfterSave);
  /** The author of the replies. The reviews may arrive before the summary names them. */
  let providerName = trimmed(context.ProfsnName);

  function showRatings({ summary, own }: Ratings): void {
    if (summary) {
      providerName = trimmed(summary.ProviderName) || providerName;
      showSummary(summary);
    }
    ownBlock.show(own, providerName);
  }

  function showSummary(summary: RatingSummaryRow): void {
    const figures = figuresOf(summary);
    const hasRatings = figures.average > 0;
    show(view.find('#divReviewUserInfo'), header(context, providerName, summary));
    show(view.find('#divRatingsHtm'), ratingSummary(figures, html`<b>${figures.total} total</b>`));
    view.find('#divRatingsHtm').hidden = !hasRatings;
    view.find('#divNoRatings').hidden = hasRatings;
  }

  async function loadRatings(): Promise<void> {
    const ratings = await GetRatingForPrfsnlDtls(provider, { signal: view.signal });
    if (ratings) showRatings(ratings);
  }

  async function loadOthers(): Promise<void> {
    const rows = await GetUserReviewsForProvider(provider, view.signal);
    if (!rows) return;
    const others = rows.filter(({ CustomerID }) => !isOwn({ UI: CustomerID }));
    show(
      view.find('#divOtherRvws'),
      reviewList(others, (row) => replyBubble(row, providerName)),
    );
  }

  /** The request outlives the screen: the row underneath needs the new figures even if the user has left. */
  async function reloadAfterSave(): Promise<void> {
    const [ratings] = await Promise.all([
      ManageLoadingProgress(() => GetRatingForPrfsnlDtls(provider, { overlay: false }), view.signal),
      loadOthers(),
    ]);
    if (!ratings?.summary) return;
    const { average, total } = figuresOf(ratings.summary);
    ManageRatingForSlctdUser(provider.ProviderId, average, total);
    if (!view.signal.aborted) showRatings(ratings);
  }

  return { start: () => Promise.all([loadRatings(), loadOthers()]), taps: ownBlock.taps };
}

function header(
  { PreferredID, ImgPath, IC, BN, SD }: ReviewContext,
  name: string,
  summary: RatingSummaryRow,
): Markup {
  return html`${picture({ UI: PreferredID, PN: name, IU: ImgPath, IC })}
    <div>${name && html`<h2>${name}</h2>`}<p>${trimmed(BN)}</p><p>${trimmed(summary.TTL)}</p></div>
    <p class="about">${trimmed(SD)}</p>`;
}
