import { html, type Markup } from '../../core/markup.ts';
import { serverAddress } from '../../device/pictures/addresses.ts';

/** A player for a recording on the server; empty without a web address. The server names the format. */
export function audioPlayer(path: string): Markup {
  const address = path && serverAddress(path);
  if (!address) return html``;
  return html`<audio controls controlslist="nodownload" preload="none" src="${address}">Your browser does not support the audio element.</audio>`;
}
