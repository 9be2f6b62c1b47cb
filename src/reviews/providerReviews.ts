/** "Ratings and Reviews": one professional's reviews and the user's own, as an overlay. */
import '../screens/MProviderReviews.css';
import { Listing } from '../api/discovery.ts';
import type { RatingSummaryRow } from '../api/reviews.ts';
import { ManageLoadingProgress } from '../core/busy.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { html, type Markup } from '../core/markup.ts';
import { m_arrFullDetails } from '../core/messages/discovery.ts';
import { ManageRatingForSlctdUser, picture, type ReviewContext } from '../discovery/cells.ts';
import { isOwn } from '../discovery/rows.ts';
import markup from '../screens/MProviderReviews.htm?raw';
import { isOpen, openOver } from '../shell/screens.ts';
import { ServerContent } from '../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { ManageScreenNavigations } from '../shell/visits.ts';
import { figuresOf, ratingSummary, replyBubble, reviewList } from './block.ts';
import { ownReviewPlace, ownReviewTaps } from './ownReview.ts';
import { GetRatingForPrfsnlDtls, GetUserReviewsForProvider, type Ratings } from './requests.ts';

/** Opens a professional's reviews over the list or card. `subPage` names the opener in the visit report. */
export async function GetReviewInfo(
  userId: number,
  context: ReviewContext,
  listing: Listing | 0,
  subPage: string,
): Promise<void> {
  if (listing === Listing.listedOnly) return ZNAlert(m_arrFullDetails.MsgRvwNoPrvsn);
  ManageScreenNavigations('MProviderReviews.htm', isOpen('MFriendsResults.htm') ? 'FandF' : subPage);
  await openOver('MProviderReviews.htm', { ...context, PreferredID: userId });
}

export const providerReviews: Screen<ReviewContext> = { markup, open };

function open(view: View, context: ReviewContext): Behaviour {
  const provider = { ProviderId: context.PreferredID, nProfessionType: context.ProfType };
  const ratings = new ServerContent(view.find('#divRatings'), view, {
    load: (signal) => GetRatingForPrfsnlDtls(provider, { signal }),
    draw: (loaded) => overview(context, loaded),
    failText: 'The ratings could not be loaded.',
  });
  const others = new ServerContent(view.find('#divOtherRvws'), view, {
    load: (signal) => GetUserReviewsForProvider(provider, signal),
    draw: (rows) =>
      reviewList(
        rows.filter(({ CustomerID }) => !isOwn({ UI: CustomerID })),
        (row) => replyBubble(row, ratings.data?.summary?.ProviderName ?? context.ProfsnName),
      ),
    failText: 'The reviews could not be loaded.',
  });

  /** The request outlives the screen: the row underneath needs the new figures even if the user has left. */
  async function reloadAfterSave(): Promise<void> {
    others.reload();
    const reload = () => GetRatingForPrfsnlDtls(provider, { overlay: false });
    const reloaded = await ManageLoadingProgress(reload, view.signal);
    if (!reloaded?.summary) return;
    const { average, total } = figuresOf(reloaded.summary);
    ManageRatingForSlctdUser(provider.ProviderId, average, total);
    ratings.show(reloaded);
  }

  return {
    start: () => Promise.all([ratings.open(), others.open()]),
    taps: ownReviewTaps(view, provider, ratings, reloadAfterSave),
  };
}

function overview(context: ReviewContext, { summary, own }: Ratings): Markup {
  const ownPlace = ownReviewPlace(own, summary?.ProviderName ?? context.ProfsnName);
  if (!summary) return ownPlace;
  const figures = figuresOf(summary);
  return html`<div id="divReviewUserInfo" class="card">${header(context, summary)}</div>
    ${figures.average === 0 && html`<p id="divNoRatings" class="empty">This professional doesn't have any ratings yet</p>`}
    ${!own && ownPlace}
    ${figures.average > 0 && ratingSummary(figures, html`<b>${figures.total} total</b>`)}
    ${own && ownPlace}`;
}

function header({ PreferredID, ImgPath, IC, BN, SD }: ReviewContext, summary: RatingSummaryRow): Markup {
  const { ProviderName, TTL } = summary;
  return html`${picture({ UI: PreferredID, PN: ProviderName, IU: ImgPath, IC })}
    <div>${ProviderName && html`<h2 class="person">${ProviderName}</h2>`}<p>${BN}</p><p>${TTL}</p></div>
    <p class="about">${SD}</p>`;
}
