/** The user who is signed in, as the screens show them to themselves. */
import type { UserDetailsRow } from '../api/account.ts';
import { html, type Markup } from '../core/markup.ts';
import { readStored, stored } from '../core/store.ts';

/** The user's own record, once it has come. */
export function ownRecord(): UserDetailsRow | undefined {
  const user = readStored<UserDetailsRow[]>('TotalUserInfo')?.[0];
  return user?.M === stored.read('REGMOB') ? user : undefined;
}

export function ownPicture(): Markup {
  const picture = ownRecord()?.UIP;
  return picture
    ? html`<img class="avatar" src="${picture}" alt="" width="56" height="56">`
    : html`<span class="avatar"><i class="icon" data-icon="person"></i></span>`;
}
