/** "Message Recommenders": the messages sent so far, and a new one to all recommenders. */
import {
  GetPastRecommendersMessge,
  LONGEST_MESSAGE,
  ManageSendRecommendersMessage,
  type RecommenderMessageRow,
} from '../../api/recommenders.ts';
import { m_strmsgAjaxTimeOut, ZNAlert } from '../../core/dialogs.ts';
import { check, clearField, clearProblem } from '../../core/forms.ts';
import { loadedRows, textInsteadOf } from '../../core/lists.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { m_arrMsgUrFlwrsMsgs } from '../../core/messages/discovery.ts';
import { callServer, save } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { trimmed, withBreakMarks, withLineFeeds } from '../../core/text.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import { emptyList } from '../../discovery/rows.ts';
import markup from '../../screens/MMsgUrFollowers.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { AskedFrom, fnLoadNonFollowersList } from '../invitations/openers.ts';

interface Args {
  recommenders: number;
}

export const messageRecommenders: Screen<Args> = { markup, open };

function open(view: View, { recommenders }: Args): Behaviour {
  const panes = new Panes(view, ['past', 'compose', 'nobody']);
  const box = view.find<HTMLTextAreaElement>('#txtSendMessage');
  const nextSignal = latest(view);
  /** What the list shows; undefined until it has loaded. */
  let messages: Partial<RecommenderMessageRow>[] | undefined;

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

  /** A failed load keeps the list: saying that nothing was sent would invite sending it twice. */
  async function GetMsgFollowersDetails(): Promise<void> {
    panes.show('past');
    ManageScreenNavigations(view.page, 'PastMessages');
    const signal = nextSignal();
    const reply = await callServer(GetPastRecommendersMessge, {}, { signal, failText: m_strmsgAjaxTimeOut });
    if (signal.aborted) return;
    messages = loadedRows(reply) ?? messages;
    show(view.find('#divMsgF'), pastMessages(messages));
  }

  function OpenSendMessage(): void {
    clearField(box);
    clearProblem(box);
    panes.show('compose');
    box.focus();
  }

  async function ManageSendMessage(): Promise<void> {
    const SendMsgText = withBreakMarks(box.value.trim());
    if (!check(box, SendMsgText !== '', m_arrMsgUrFlwrsMsgs.msgEntrMsgtxt)) return;
    const onRefusal = () => ZNAlert(m_arrMsgUrFlwrsMsgs.msgFldSaveMsTxt);
    const reply = await save(ManageSendRecommendersMessage, { SendMsgText }, { onRefusal });
    if (!reply) return;
    messages = [{ MSG: SendMsgText }, ...(messages ?? [])];
    await GetMsgFollowersDetails();
  }

  return {
    start: () => (recommenders > 0 ? GetMsgFollowersDetails() : panes.show('nobody')),
    taps: {
      OpenSendMessage,
      ManageSendMessage,
      InviteFollowers: () => fnLoadNonFollowersList(AskedFrom.messageRecommenders),
    },
    back: () => (panes.current === 'compose' ? GetMsgFollowersDetails() : goBack()),
  };
}

function pastMessages(messages: Partial<RecommenderMessageRow>[] | undefined): Markup {
  if (!messages?.length) {
    return emptyList(textInsteadOf(messages, m_arrMsgUrFlwrsMsgs.NoMsgSenttourFollowers));
  }
  return html`<p class="list-count">Past Messages : <b>${messages.length}</b></p>
    <ul class="cards">${messages.map(
      ({ D, MSG }) =>
        html`<li class="card"><b class="soft">${trimmed(D)}</b><p class="multiline">${withLineFeeds(MSG).trim()}</p></li>`,
    )}</ul>`;
}
