/** The history of the text messages and that of the audio messages: every detail of each, as labelled lines. */
import {
  GetFreeTextNftnHistoryNew,
  GetMediaNftnHistoryNew,
  type HistoryMessageRow,
  MessageKind,
  SendTo,
} from '../../api/clientMessages.ts';
import { m_strmsgAjaxTimeOut } from '../../core/dialogs.ts';
import { html, type Markup, tap } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { GetDateinStandardFormat } from '../../device/dates/texts.ts';
import textMarkup from '../../screens/MFreeTextHistory.htm?raw';
import audioMarkup from '../../screens/MMediaHistory.htm?raw';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { deleteButton, deleteTaps, GetPNStatusText } from './messageList.ts';

/**
 * Stands in for a message count that is missing or 0, and for a message without mobile numbers.
 */
const NOT_AVAILABLE = '-NA-';

/**
 * Both 0 and the code for all clients read as "All Clients.". A code that isn't listed is shown as
 * the bare number, through the fallback in `historyRow`.
 */
const SEND_TO: Record<number, string> = {
  0: 'All Clients.',
  [SendTo.AllClients]: 'All Clients.',
  [SendTo.SelectedClients]: 'Selected Clients.',
};

/**
 * What differs between the two screens, keyed by kind. A further kind needs an entry here before
 * `open` can be called with it, since `open` destructures the entry at once.
 */
const HISTORIES = {
  [MessageKind.Text]: {
    method: GetFreeTextNftnHistoryNew,
    empty: 'You have not scheduled any text messages',
  },
  [MessageKind.Audio]: { method: GetMediaNftnHistoryNew, empty: 'You have not scheduled any audio messages' },
};

export const textHistory: Screen = { markup: textMarkup, open: (view) => open(view, MessageKind.Text) };
export const audioHistory: Screen = { markup: audioMarkup, open: (view) => open(view, MessageKind.Audio) };

/**
 * Serves both screens. The kind picks the server method and the text for an empty list, and is
 * handed on to the rows, where it decides about links and travels with the Delete button.
 */
function open(view: View, kind: MessageKind): Behaviour {
  const { method, empty } = HISTORIES[kind];

  const messages = new ServerContent(view.find('.content'), view, {
    load: async (signal) =>
      (await callServer(method, { strJsnData: '' }, { signal, failText: m_strmsgAjaxTimeOut }))?.messages,
    draw: (rows) => html`<h2 class="list-count">${countText(rows.length)}</h2>
      <ul class="cards client-messages">${rows.filter(({ I }) => I > 0).map((row) => historyRow(row, kind))}</ul>`,
    empty,
  });
  // The delete tap gets this same content object, so that a deletion can expire the list and load
  // it again.
  return { start: messages.open, taps: deleteTaps(messages) };
}

function countText(count: number): string {
  return `${count} ${count === 1 ? 'Record' : 'Records'} found.`;
}

/**
 * Builds the label and value pairs first and draws them in one go. The lines appear in the order
 * in which they are written here, because an object keeps the order of such text keys. Web
 * addresses become links only in audio messages; a text message is shown as it was written.
 */
function historyRow({ I, CDT, DTS, FTS, MNC, S, IR, ACC }: HistoryMessageRow, kind: MessageKind): Markup {
  const lines = Object.entries({
    'Date Configured': GetDateinStandardFormat(CDT, 'date'),
    'Send Date': GetDateinStandardFormat(DTS, 'date and time'),
    Message: kind === MessageKind.Audio ? SWM_urlify(FTS) : FTS,
    'Message Count': MNC || NOT_AVAILABLE,
    Status: GetPNStatusText(S),
    'Send To': SEND_TO[IR] ?? IR,
    'Mobile Numbers': mobileNumbers(ACC),
  });
  return html`<li class="card">
    <dl class="pairs">${lines.map(([label, value]) => html`<div><dt>${label} :</dt><dd class="multiline">${value}</dd></div>`)}</dl>
    <div class="card-foot">${deleteButton(I, kind)}</div>
  </li>`;
}

/**
 * An empty list and '-1' both mean that there are no numbers to show. Otherwise a blank is put
 * after each comma, so 'a,b,c' becomes 'a, b, c' and a long list can wrap.
 */
function mobileNumbers(joined: string): string {
  return joined && joined !== '-1' ? joined.replaceAll(',', ', ') : NOT_AVAILABLE;
}

/** Makes each web address a link. It ends at a blank or a line break. */
function SWM_urlify(text: string): Markup {
  // The brackets in the pattern make `split` keep the addresses, so they land at the odd places
  // and the plain text at the even ones. 'Hear ADDRESS today' gives three parts with the address
  // at 1. A text that begins with an address gets an empty part at 0, so the rule still holds.
  const parts = text.split(/(https?:\/\/\S+)/).map((part, at) => {
    return at % 2 ? html`<button class="link" ${tap('openWebLink', part)}>${part}</button>` : html`${part}`;
  });
  return html`${parts}`;
}
