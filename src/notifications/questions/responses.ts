/** The responses to a question, each with its professional. */
import { GetRFSResponseDetailed, type QuestionResponseRow } from '../../api/questions.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrRFSMsgs } from '../../core/messages/notifications.ts';
import { callServer } from '../../core/server.ts';
import { joined } from '../../core/text.ts';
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
import { emptyList } from '../../shell/serverContent.ts';

/** Names this list in the visit reports. */
const SUB_PAGE = 'RFSRspnsRslts';

/** The cards of a question's responses; undefined when they couldn't be loaded. */
export async function loadResponses(RFSID: number, signal: AbortSignal): Promise<Markup | undefined> {
  const reply = await callServer(GetRFSResponseDetailed, { RFSID }, { signal, tellsFailure: true });
  // Both failures give undefined, but only a reply whose status isn't '1' raises the alert here.
  // Without a reply there is nothing to add, since the call was made with `tellsFailure`.
  if (reply?.status !== '1') return void (reply && ZNAlert(m_arrRFSMsgs.msgFailGetDetailedInfo));
  const cards = reply.responses.map(responseCard);
  // An empty list is still markup, so a caller can tell "no responses" from the undefined of a
  // failed load.
  return cards.length > 0 ? peopleList(cards) : emptyList('No Responses received');
}

export function responseCard(row: QuestionResponseRow): Markup {
  // These rows carry the professional's id in PUI, while the card and its helpers go by UI. The
  // override must come after the spread, or a UI in the row itself would win.
  const professional = asProfessional({ ...row, UI: row.PUI });
  // The cells take the converted professional, but the answer's own fields (R, RUDT, PN, SD, TTL
  // and BN) come straight from the row. The favourite cell is left out where `isOwn` holds.
  return personRow(
    professional.UI,
    html`${picture(professional)}${name(professional, SUB_PAGE)}
      <p>${joined(row.TTL, row.BN)}</p><p>${place(professional)}</p>
      ${reviewsLink(professional, SUB_PAGE)}${call(professional)}${!isOwn(professional) && favourite(professional)}
      <div class="below">
        ${PrepareSelfDecHTML(row.PN, row.SD)}${recommenders(professional)}
        <blockquote><span class="multiline">${row.R}</span><span class="soft">${row.RUDT}</span></blockquote>
      </div>`,
  );
}
