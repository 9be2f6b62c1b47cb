/** The history of the text messages and that of the audio messages: every detail of each, as labelled lines. */
import {
  GetFreeTextNftnHistoryNew,
  GetMediaNftnHistoryNew,
  MessageKind,
  type NotificationHistoryRow,
  SendTo,
} from '../../api/clientMessages.ts';
import { textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show, tap } from '../../core/markup.ts';
import { trimmed, withLineFeeds } from '../../core/text.ts';
import { GetDateinStandardFormat } from '../../device/dates/texts.ts';
import { fnNotificationNavigation } from '../../notifications/bell.ts';
import textMarkup from '../../screens/MFreeTextHistory.htm?raw';
import audioMarkup from '../../screens/MMediaHistory.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { deleteButton, deleteTaps, fetchMessages, GetPNStatusText, hasId } from './messageList.ts';

const NOT_AVAILABLE = '-NA-';

const SEND_TO: Record<string, string> = {
  '': 'All Clients.',
  [SendTo.AllClients]: 'All Clients.',
  [SendTo.SelectedClients]: 'Selected Clients.',
};

const HISTORIES = {
  [MessageKind.Text]: {
    method: GetFreeTextNftnHistoryNew,
    empty: 'You have not scheduled any text messages',
  },
  [MessageKind.Audio]: { method: GetMediaNftnHistoryNew, empty: 'You have not scheduled any audio messages' },
};

export const textHistory: Screen = { markup: textMarkup, open: (view) => open(view, MessageKind.Text) };
export const audioHistory: Screen = { markup: audioMarkup, open: (view) => open(view, MessageKind.Audio) };

function open(view: View, kind: MessageKind): Behaviour {
  const { method, empty } = HISTORIES[kind];

  async function load(): Promise<void> {
    const rows = await fetchMessages(method, { strJsnData: '' }, view.signal);
    if (view.signal.aborted) return;
    const total = rows?.length ?? 0;
    const count = view.find('.list-count');
    count.hidden = total === 0;
    count.textContent = `${total} ${total === 1 ? 'Record' : 'Records'} found.`;
    show(view.find('.client-messages'), html`${rows?.filter(hasId).map((row) => historyRow(row, kind))}`);
    view.find('.empty').textContent = textInsteadOf(rows, empty);
  }

  return {
    start: load,
    taps: deleteTaps(load),
    back: () => fnNotificationNavigation(),
  };
}

function historyRow(row: NotificationHistoryRow, kind: MessageKind): Markup {
  const text = withLineFeeds(row.FTS);
  const sendTo = trimmed(row.IR);
  const lines = Object.entries({
    'Date Configured': GetDateinStandardFormat(row.CDT, 'date'),
    'Send Date': GetDateinStandardFormat(row.DTS, 'date and time'),
    Message: kind === MessageKind.Audio ? SWM_urlify(text) : text,
    'Message Count': trimmed(row.MNC) || NOT_AVAILABLE,
    Status: GetPNStatusText(row.S),
    'Send To': SEND_TO[sendTo] ?? sendTo,
    'Mobile Numbers': mobileNumbers(trimmed(row.ACC)),
  });
  return html`<li class="card">
    <dl>${lines.map(([label, value]) => html`<dt>${label} :</dt><dd class="multiline">${value}</dd>`)}</dl>
    <div class="card-foot">${deleteButton(row.I, kind)}</div>
  </li>`;
}

function mobileNumbers(joined: string): string {
  return joined && joined !== '-1' ? joined.replaceAll(',', ', ') : NOT_AVAILABLE;
}

/** Makes each web address a link. It ends at a blank or a line break. */
function SWM_urlify(text: string): Markup {
  const parts = text.split(/(https?:\/\/\S+)/).map((part, at) => {
    return at % 2 ? html`<button class="link" ${tap('openWebLink', part)}>${part}</button>` : html`${part}`;
  });
  return html`${parts}`;
}
