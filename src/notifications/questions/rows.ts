/** The rows of the three lists of questions. */

import { QuestionChange, type QuestionRow, type ReceivedQuestionRow } from '../../api/questions.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { GetMobileLink, joined, trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { rowAction } from '../../shell/rowAction.ts';

const tap = tapFor<{
  OpenResponseScreen(row: ReceivedQuestionRow): unknown;
  DeleteRequestInfo(row: ReceivedQuestionRow): unknown;
  UpdateRequestStatus(id: number, change: QuestionChange): unknown;
  RFS_GetDetailedResponse(id: number): unknown;
  DeleteRFSIDFromList(id: number): unknown;
}>();

const isUnanswered = ({ S }: QuestionRow) => numberOf(S) >= 1;
export const hasResponded = ({ RIR }: ReceivedQuestionRow) => numberOf(RIR) !== 0;

/** "For You". A tap on the question responds to it, or shows the response already given. */
export function receivedRow(row: ReceivedQuestionRow): Markup {
  const responded = hasResponded(row);
  const state = responded ? 'responded' : isUnanswered(row) ? 'waiting' : 'closed';
  const open = state === 'closed' ? html`disabled` : tap('OpenResponseScreen', row);
  const mobile = numberOf(row.F) !== 0 && trimmed(row.MN);
  const respondedOn = responded && trimmed(row.RUDT);
  return html`<li class="card" data-state="${state}">
    <button class="question multiline" ${open}>${trimmed(row.RT) || '…'}</button>
    <p>${row.CO}</p>${askerLine(row)}<p>For: ${row.K}</p>
    ${mobile && html`<p>Contact: ${GetMobileLink(mobile)}</p>`}${status(row)}
    <div class="card-foot">
      <p>${respondedOn && `You responded On: ${respondedOn}`}</p>
      ${iconButton('reply', responded ? 'Your response' : 'Respond', open)}
      ${rowAction('trash', 'Delete', tap('DeleteRequestInfo', row))}
    </div>
  </li>`;
}

/** "From You" */
export function sentRow(row: QuestionRow): Markup {
  const change = (to: QuestionChange) => tap('UpdateRequestStatus', numberOf(row.I), to);
  return html`<li class="card">
    <p class="question multiline">${trimmed(row.RT)}</p>
    <p>${row.CO}</p><p>For: ${row.K}</p>${status(row)}
    <div class="card-foot">
      ${responseCount(row)}
      ${iconButton('check', 'Mark as answered', isUnanswered(row) ? change(QuestionChange.answered) : html`disabled`)}
      ${rowAction('trash', 'Delete', change(QuestionChange.deleted))}
    </div>
  </li>`;
}

/** "All Questions" */
export function publicRow(row: QuestionRow): Markup {
  return html`<li class="card">
    <p class="question multiline">${trimmed(row.RT)}</p>
    <p>${row.CO}</p>${askerLine(row)}<p>For: ${row.K}</p>
    <div class="card-foot">${responseCount(row)}${rowAction('trash', 'Hide', tap('DeleteRFSIDFromList', numberOf(row.I)))}</div>
  </li>`;
}

/** The city shows only after an area, and neither without a name. */
function askerLine({ N, AR, CI }: QuestionRow): Markup | false {
  const [name, area, city] = [N, AR, CI].map(trimmed);
  return name !== '' && html`<p>From: ${joined(name, area, area && city)}</p>`;
}

function status(row: QuestionRow): Markup | '' {
  const text = trimmed(row.RUS);
  return text && html`<p class="status ${isUnanswered(row) && 'open'}">${text}</p>`;
}

function responseCount({ I, CN }: QuestionRow): Markup {
  const count = numberOf(CN);
  if (count <= 0) return html`<p>0 responses</p>`;
  const label = count === 1 ? '1 response received' : `${count} responses received`;
  return html`<button class="plain count" ${tap('RFS_GetDetailedResponse', numberOf(I))}><i class="icon" data-icon="message"></i>${label}</button>`;
}

function iconButton(icon: string, label: string, action: Markup): Markup {
  return html`<button class="icon-button ${icon}" aria-label="${label}" ${action}><i class="icon" data-icon="${icon}"></i></button>`;
}
