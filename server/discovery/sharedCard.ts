/** The business card that users share as a picture. The app styles it by its class names. */
import {
  GetOthersShareFullProfessionalDetails,
  GetShareFullProfessionalDetails,
} from '../../src/api/discovery.ts';
import { html, type Markup } from '../../src/core/markup.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { contactNumbers } from '../places/methods.ts';
import { byId, type Profile, profiles } from './professionals.ts';

/**
 * Both methods share one answer, which draws the card of the user id in the request.
 */
export const sharedCard: Handler[] = [
  GetShareFullProfessionalDetails,
  GetOthersShareFullProfessionalDetails,
].map((method) =>
  handle(method, ({ PrfsnlUserId }, call) => {
    // When no profile matches, the list is empty and `profile` is undefined, which leads to the
    // refusal.
    const [profile] = profiles(call, byId(PrfsnlUserId));
    return profile ? { card: card(profile, call).text } : refused();
  }),
);

function card(profile: Profile, { pictureUrl }: Call): Markup {
  const { name, picture, title, business, keywords, area, city } = profile;
  const portrait = picture && html`<img src="${pictureUrl(picture)}" alt="">`;
  // The first contact number is shown; without one, the empty text makes `line` leave the
  // paragraph out.
  return html`<div class="shared-card">
    <div class="portrait">${initial(name)}${portrait}</div>
    <h2>${name}</h2>
    ${line('title', title, business)}
    ${line('keywords', keywords)}
    ${figures(profile)}
    ${line('place', area, city)}
    ${line('number', contactNumbers(profile.contactNumbers)[0] ?? '')}
    <div class="brand"><b>Kovira</b>Find professionals trusted by your friends</div>
  </div>`;
}

/** Stands behind the picture, for when there is none or it doesn't load. */
function initial(name: string): string {
  // "Dr. Asha" gives "A". Spreading splits by code points, so a letter outside the basic plane
  // isn't cut in half. An empty name gives an empty text.
  return [...name.replace(/^Dr\.? /, '')][0]?.toUpperCase() ?? '';
}

/**
 * Joins the texts that aren't empty: "Plumber" and "" give "Plumber", without a stray comma. If
 * all are empty, there is no paragraph.
 */
function line(kind: string, ...texts: string[]): Markup {
  const text = texts.filter(Boolean).join(', ');
  return text ? html`<p class="${kind}">${text}</p>` : html``;
}

function figures({ rating, ratings, recommendations }: Profile): Markup {
  // A rating of 4.5 reads "4.50". The surrounding div stays even when both figures are left out.
  return html`<div class="figures">${
    ratings > 0 && html`<p><b><span class="star"></span>${rating.toFixed(2)}</b>${ratings} Rating(s)</p>`
  }${recommendations > 0 && html`<p><b>${recommendations}</b>Recommendation(s)</p>`}</div>`;
}
