/** The preview of a listing, drawn from the request that will be sent. */
import { keywordList, type ListingRequest } from '../../api/account.ts';
import { html, type Markup } from '../../core/markup.ts';
import { callLinks } from '../../places/businessLocations.ts';

/**
 * Turns a listing request into markup, leaving out address lines that would be blank and reading
 * the keyword labels back from the request's own text.
 */
export function listingReview(listing: ListingRequest): Markup {
  const lines = [
    inOneLine(', ', listing.BusnsName, listing.Title),
    listing.Address,
    inOneLine(' - ', listing.StateCityArea, listing.Pincode),
    listing.LandMark,
  ];
  // Keyword text that yields no list is shown as no keywords.
  const keywords = (keywordList.read(listing.SpcltztnInfo) ?? []).map(({ label }) => label);
  return html`
    <h2>${listing.UserName}</h2>
    ${lines.filter((line) => line.trim()).map((line) => html`<p>${line}</p>`)}
    <p>Contact No(s) : ${callLinks(listing.ContactNo.split(','))}</p>
    <p class="keywords"><b>Keywords:</b> ${keywords.join(', ')}</p>
  `;
}

/**
 * Blank texts go before joining, so no separator is left over: "Town" and "" give "Town".
 */
function inOneLine(between: string, ...texts: string[]): string {
  return texts.filter((text) => text.trim()).join(between);
}
