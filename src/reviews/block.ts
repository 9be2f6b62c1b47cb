/** The rating summary and the reviews, as both the reviewer and the professional see them. */
import './block.css';
import type { RatingSummaryRow, ReviewRow } from '../api/reviews.ts';
import { listDate } from '../core/dates.ts';
import { html, type Markup } from '../core/markup.ts';
import { picture } from '../discovery/cells.ts';
import { stars } from './stars.ts';

export interface Figures {
  /** 0 without ratings. */
  average: number;
  total: number;
  /** The percentages of five stars down to one, each rounded on its own. */
  shares: number[];
}

export function figuresOf(row: RatingSummaryRow): Figures {
  const counts = [row.FiveStars, row.FourStars, row.ThreeStars, row.TwoStars, row.OneStar];
  const total = counts.reduce((sum, count) => sum + count);
  return {
    average: Math.max(row.Rating, 0),
    total,
    shares: counts.map((count) => total && Math.round((count * 100) / total)),
  };
}

/** The average with its stars and the count line, and a bar for each number of stars. */
export function ratingSummary({ average, shares }: Figures, countLine: Markup): Markup {
  const bars = shares.map((share, index) => {
    const rating = shares.length - index;
    return html`<li>${rating}<progress max="100" value="${share}" aria-label="${rating} of 5 stars"></progress></li>`;
  });
  return html`<div class="card rating-summary">
    <p><b class="average">${average}</b>${stars(average)}<span>${countLine}</span></p>
    <ul>${bars}</ul>
  </div>`;
}

/** A review's picture, name, stars, date and text. */
export function review(row: ReviewRow, nameSuffix = ''): Markup {
  const { CustomerID, CustomerName, IU, Rating, ReviewDate, Review } = row;
  return html`<div class="reviewer">
      ${picture({ UI: CustomerID, PN: CustomerName, IU, IC: 0 })}
      <b class="person">${CustomerName}${nameSuffix}</b>
      <p>${stars(Rating)}${listDate(ReviewDate)}</p>
    </div>
    ${Review && html`<p class="multiline">${Review}</p>`}`;
}

export function ownReview(row: ReviewRow): Markup {
  return review(row, ' (You)');
}

/** The professional's reply; empty without one. */
export function replyBubble({ Reply, URD }: ReviewRow, author: string): Markup {
  if (!Reply) return html``;
  return html`<div class="reply">
    <p><b class="person">${author}</b> <span class="soft">${listDate(URD)}</span></p>
    <p class="multiline">${Reply}</p>
  </div>`;
}

/** The reviews in the server's order, each with what `below` puts under its text. */
export function reviewList(rows: ReviewRow[], below: (row: ReviewRow) => Markup): Markup {
  if (rows.length === 0) return html``;
  return html`<ul class="rows">${rows.map(
    (row) => html`<li class="review" data-review="${row.PVRID}">${review(row)}${below(row)}</li>`,
  )}</ul>`;
}
