/** The responses to a question, each with its professional. */
import { GetRFSResponseDetailed, type QuestionResponseRow } from '../../api/questions.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrRFSMsgs } from '../../core/messages/notifications.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { joined, trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { PrepareSelfDecHTML } from '../../discovery/aboutText.ts';
import {
  asProfessional,
  call,
  favourite,
  name,
  picture,
  place,
  recommenders,
  reviewsLink,
} from '../../discovery/cells.ts';
import { isOwn, peopleList, personRow } from '../../discovery/rows.ts';

/** Names this list in the visit reports. */
const SUB_PAGE = 'RFSRspnsRslts';

/** The cards of a question's responses; undefined when they couldn't be loaded. */
export async function loadResponses(RFSID: number, signal: AbortSignal): Promise<Markup | undefined> {
  const reply = await callServer(GetRFSResponseDetailed, { RFSID }, { signal });
  if (reply?.[0] !== '1') return void (reply && ZNAlert(m_arrRFSMsgs.msgFailGetDetailedInfo));
  const cards = rowsIn(reply[1]).map(responseCard);
  return cards.length > 0 ? peopleList(cards) : html`<p class="empty">No Responses received</p>`;
}

export function responseCard(row: QuestionResponseRow): Markup {
  const professional = asProfessional({ ...row, UI: numberOf(row.PUI) });
  return personRow(
    professional.UI,
    html`${picture(professional)}${name(professional, SUB_PAGE)}
      <p>${joined(row.TTL, row.BN)}</p><p>${place(professional)}</p>
      ${reviewsLink(professional, SUB_PAGE)}${call(professional)}${!isOwn(professional) && favourite(professional)}
      <div class="below">
        ${PrepareSelfDecHTML(row.PN, row.SD)}${recommenders(professional)}
        <blockquote><span class="multiline">${trimmed(row.R)}</span><span class="soft">${row.RUDT}</span></blockquote>
      </div>`,
  );
}
