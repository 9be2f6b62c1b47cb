/** "Message Recommenders": the messages sent so far, and a new one to all recommenders. */
import {
  GetPastRecommendersMessge,
  LONGEST_MESSAGE,
  ManageSendRecommendersMessage,
  type RecommenderMessageRow,
} from '../../api/recommenders.ts';
import { m_strmsgAjaxTimeOut, ZNAlert } from '../../core/dialogs.ts';
import { check, clearField, clearProblem } from '../../core/forms.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrMsgUrFlwrsMsgs } from '../../core/messages/discovery.ts';
import { callServer, save } from '../../core/server.ts';
import { withBreakMarks } from '../../core/text.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import markup from '../../screens/MMsgUrFollowers.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { AskedFrom, fnLoadNonFollowersList } from '../invitations/openers.ts';

interface Args {
  /**
   * Decides in `start` between the sent messages and the 'nobody' pane. The recommenders screen
   * passes the length of its list, or 0 while it has no data.
   */
  recommenders: number;
}

export const messageRecommenders: Screen<Args> = { markup, open };

function open(view: View, { recommenders }: Args): Behaviour {
  const panes = new Panes(view, ['past', 'compose', 'nobody']);
  const box = view.find<HTMLTextAreaElement>('#txtSendMessage');
  // A failed call makes `load` return undefined, while a user who has sent nothing yields an empty
  // array, so the two cases stay distinct.
  const past = new ServerContent(view.find('#divMsgF'), view, {
    load: async (signal) =>
      (await callServer(GetPastRecommendersMessge, {}, { signal, failText: m_strmsgAjaxTimeOut }))?.messages,
    draw: pastMessages,
    empty: m_arrMsgUrFlwrsMsgs.NoMsgSenttourFollowers,
  });

  view.find('#spnFlwrsCount').textContent = String(recommenders);
  view.find('#divNoFollowers').textContent = m_arrMsgUrFlwrsMsgs.NoFollowersExist;
  bindTypingRules(view.root, {
    txtSendMessage: {
      ...typing.freeText,
      longest: LONGEST_MESSAGE,
      counter: 'spnMessageCharCount',
      error: 'lblMsgtxtMandatoryDiv',
      tellsInPlace: true,
    },
  });

  function GetMsgFollowersDetails(): Promise<void> {
    panes.show('past');
    ManageScreenNavigations(view.page, 'PastMessages');
    return past.reload();
  }

  // Every new message starts from an empty box. `clearField` raises an `input` event, whose
  // listeners may write to the error element, so `clearProblem` comes after it. The focus comes
  // last because a field can't take it while its pane is hidden.
  function OpenSendMessage(): void {
    clearField(box);
    clearProblem(box);
    panes.show('compose');
    box.focus();
  }

  async function ManageSendMessage(): Promise<void> {
    // A text of blanks alone trims to '' and stops at the check, before anything is sent.
    const text = box.value.trim();
    if (!check(box, text !== '', m_arrMsgUrFlwrsMsgs.msgEntrMsgtxt)) return;
    const onRefusal = () => ZNAlert(m_arrMsgUrFlwrsMsgs.msgFldSaveMsTxt);
    // Only the request carries the break marks. The row that is added to the list further down
    // keeps the plain `text`.
    const SendMsgText = withBreakMarks(text);
    // Without a successful save the compose pane stays open with the text still in the box, ready
    // for another try.
    if (!(await save(ManageSendRecommendersMessage, { SendMsgText }, { onRefusal }))) return;
    // Even if the list doesn't load now: without the message, the user might send it again.
    past.show([{ I: 0, MSG: text, D: '' }, ...(past.data ?? [])]);
    // Switches to the list and asks the server for it again, so the provisional row, with `I` 0
    // and no date, is needed only until that succeeds.
    await GetMsgFollowersDetails();
  }

  return {
    // With 0 recommenders no messages are requested.
    start: () => (recommenders > 0 ? GetMsgFollowersDetails() : panes.show('nobody')),
    taps: {
      OpenSendMessage,
      ManageSendMessage,
      InviteFollowers: () => fnLoadNonFollowersList(AskedFrom.messageRecommenders),
    },
    // Back from composing returns to the list, and the draft is lost once `OpenSendMessage` clears
    // the box. From the other panes it leaves the screen.
    back: () => (panes.current === 'compose' ? GetMsgFollowersDetails() : goBack()),
  };
}

/**
 * Keeps the order of the array, so a message that was just put in front is drawn at the top.
 */
function pastMessages(messages: RecommenderMessageRow[]): Markup {
  return html`<p class="list-count">Past Messages : <b>${messages.length}</b></p>
    <ul class="cards">${messages.map(
      ({ D, MSG }) => html`<li class="card"><b class="soft">${D}</b><p class="multiline">${MSG}</p></li>`,
    )}</ul>`;
}
