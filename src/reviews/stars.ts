/** A rating as five stars, to look at or to pick. */
import { html, type Markup } from '../core/markup.ts';

const STARS = [1, 2, 3, 4, 5];

/** The nearest whole star, halves going up. */
export function litStars(value: number): number {
  return Math.min(Math.max(Math.round(value), 0), STARS.length);
}

export function stars(value: number): Markup {
  const lit = litStars(value);
  return html`<span class="stars" role="img" aria-label="${lit} of 5 stars">${STARS.map(
    (star) => html`<i class="icon${star <= lit && ' active'}" data-icon="star-full"></i>`,
  )}</span>`;
}

/** Radio buttons named "rating"; the styles light the stars up to the checked one. */
export function starPicker(rating: number): Markup {
  return html`<div class="star-picker" role="radiogroup" aria-label="Rating" aria-describedby="lblNoRvwSlctd" tabindex="-1">${STARS.map(
    (star) => html`<label>
        <input type="radio" name="rating" value="${star}" aria-label="${star} ${star === 1 ? 'star' : 'stars'}" ${star === rating && 'checked'}>
        <i class="icon" data-icon="star-full"></i>
      </label>`,
  )}</div>`;
}
