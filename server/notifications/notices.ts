/** The one way to put a notice into an inbox. A notice's text is markup, so it is built with the escaping `html`. */

import { html, type Markup } from '../../src/core/markup.ts';
import { storedName } from '../account/users.ts';
import { type Db, insert } from '../database.ts';
import type { Context } from '../method.ts';

export type Notice = {
  readonly to: number;
  /** The sending user; left out for Kovira's own notices. */
  readonly from?: number;
  /** Another user whom the text names or quotes. The notice goes with that account too. */
  readonly mentions?: number;
} & ({ readonly markup: Markup } | { readonly audioPath: string });

/** Returns the notice's id. */
export function sendNotice({ db, now }: Pick<Context, 'db' | 'now'>, notice: Notice): number {
  return insert(db, 'notices', {
    userId: notice.to,
    senderId: notice.from ?? null,
    mentionedId: notice.mentions ?? null,
    ...('markup' in notice ? { text: notice.markup.text } : { audio: 1, text: notice.audioPath }),
    createdAt: now.getTime(),
  });
}

/** A user's name as a notice tells it. */
export function nameOf(db: Db, userId: number): string {
  return storedName(db, userId) || 'Somebody';
}

/** A user's text as markup: its "<br>" marks are line breaks, and everything else is escaped. */
export function multiline(text: string): Markup {
  return html`${text.split('<br>').map((line, index) => html`${index > 0 && html`<br>`}${line}`)}`;
}

/** A link in a notice that opens a classified post. */
export function postLink(postId: number, label: string): Markup {
  return html`<a data-post="${postId}">${label}</a>`;
}

/** A link in a notice that opens a professional's profile. */
export function profileLink(professionalId: number, label: string): Markup {
  return html`<a data-profile="${professionalId}">${label}</a>`;
}
