/** The rows of the three lists of questions. */
import { QuestionChange, type QuestionRow, type ReceivedQuestionRow } from '../../api/questions.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { GetMobileLink, joined } from '../../core/text.ts';
import { rowAction } from '../../shell/rowAction.ts';

/**
 * Lists the tap handlers that these rows name, with their arguments, so that a wrong name or
 * argument order fails type checking. The signatures must stay in step with the functions that
 * handle the taps.
 */
const tap = tapFor<{
  OpenResponseScreen(row: ReceivedQuestionRow): unknown;
  DeleteRequestInfo(row: ReceivedQuestionRow): unknown;
  UpdateRequestStatus(id: number, change: QuestionChange): unknown;
  RFS_GetDetailedResponse(id: number): unknown;
  DeleteRFSIDFromList(id: number): unknown;
}>();

/**
 * Decides three things: whether a received question without a response can be opened, whether a
 * sent one can be marked as answered, and whether the status line gets the class `open`.
 */
const isUnanswered = ({ S }: QuestionRow) => S >= 1;
export const hasResponded = ({ RIR }: ReceivedQuestionRow) => RIR !== 0;

/** "For You". A tap on the question responds to it, or shows the response already given. */
export function receivedRow(row: ReceivedQuestionRow): Markup {
  const responded = hasResponded(row);
  // A given response is tested first, so it stays viewable after the question closes: RIR 5 with S
  // 0 is "responded", while RIR 0 with S 0 is "closed".
  const state = responded ? 'responded' : isUnanswered(row) ? 'waiting' : 'closed';
  // Goes on both the question and the reply icon, so the two are enabled or disabled together.
  const open = state === 'closed' ? html`disabled` : tap('OpenResponseScreen', row);
  // The number shows only if F isn't 0 and MN isn't empty; otherwise this value is falsy and the
  // contact line is left out.
  const mobile = row.F !== 0 && row.MN;
  return html`<li class="card" data-state="${state}">
    <button class="question multiline" ${open}>${row.RT || '…'}</button>
    <p>${row.CO}</p>${askerLine(row)}<p>For: ${row.K}</p>
    ${mobile && html`<p>Contact: ${GetMobileLink(mobile)}</p>`}${status(row)}
    <div class="card-foot">
      <p>${responded && row.RUDT && `You responded On: ${row.RUDT}`}</p>
      ${iconButton('reply', responded ? 'Your response' : 'Respond', open)}
      ${rowAction('trash', 'Delete', tap('DeleteRequestInfo', row))}
    </div>
  </li>`;
}

/** "From You" */
export function sentRow(row: QuestionRow): Markup {
  // Builds the attribute for a button and changes nothing itself; the change is made when the
  // button is tapped.
  const change = (to: QuestionChange) => tap('UpdateRequestStatus', row.I, to);
  // Deleting is offered whatever the question's state. Only the check icon depends on S, and it is
  // disabled below 1.
  return html`<li class="card">
    <p class="question multiline">${row.RT}</p>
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
    <p class="question multiline">${row.RT}</p>
    <p>${row.CO}</p>${askerLine(row)}<p>For: ${row.K}</p>
    <div class="card-foot">${responseCount(row)}${rowAction('hide', 'Hide', tap('DeleteRFSIDFromList', row.I))}</div>
  </li>`;
}

/** The city shows only after an area, and neither without a name. */
function askerLine({ N, AR, CI }: QuestionRow): Markup | false {
  return N !== '' && html`<p>From: <span class="person">${N}</span>${AR && `, ${joined(AR, CI)}`}</p>`;
}

function status(row: QuestionRow): Markup | '' {
  // An empty RUS is returned as it is and draws nothing, which is why the return type includes ''.
  return row.RUS && html`<p class="status ${isUnanswered(row) && 'open'}">${row.RUS}</p>`;
}

function responseCount({ I, CN }: QuestionRow): Markup {
  // With no responses there is nothing to open, so this is plain text and not a button. A CN of 1
  // gives "1 response received", a CN of 3 "3 responses received", both as buttons that pass the
  // question's id.
  if (CN === 0) return html`<p>0 responses</p>`;
  const label = CN === 1 ? '1 response received' : `${CN} responses received`;
  return html`<button class="plain count" ${tap('RFS_GetDetailedResponse', I)}><i class="icon" data-icon="message"></i>${label}</button>`;
}

/**
 * `icon` serves as both the button's class and the icon's name. The button has no visible text, so
 * `label` is what a screen reader announces. `action` is attribute markup, either a tap or
 * `disabled`.
 */
function iconButton(icon: string, label: string, action: Markup): Markup {
  return html`<button class="icon-button ${icon}" aria-label="${label}" ${action}><i class="icon" data-icon="${icon}"></i></button>`;
}
