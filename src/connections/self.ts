/** The user who is signed in, as the screens show them to themselves. */
import { html, type Markup } from '../core/markup.ts';
import { ownRecord } from '../core/user.ts';
import { PrepareDefaultImage } from '../device/pictures/addresses.ts';

export function ownPicture(): Markup {
  const picture = ownRecord()?.UIP;
  return picture
    ? html`<img class="avatar" src="${PrepareDefaultImage(picture)}" alt="" width="56" height="56">`
    : html`<span class="avatar"><i class="icon" data-icon="person"></i></span>`;
}
