/** A one-page composer for a short post without a category. No menu leads here. */
import { ManagePostAQuestionMessage, PostAction } from '../../api/classifieds.ts';
import { whileDisabled } from '../../core/busy.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { check, clearField } from '../../core/forms.ts';
import { m_arrQorAdMsgs } from '../../core/messages/classifieds.ts';
import { save } from '../../core/server.ts';
import { accepted, withBreakMarks } from '../../core/text.ts';
import { bindTypingRules } from '../../device/typingRules.ts';
import markup from '../../screens/MPostQorAd.htm?raw';
import type { Screen, View } from '../../shell/view.ts';

const msgEntrMsgtxt = 'Please type your message';
const msgSuccSave = 'Your message has been posted';

/** This screen's own share values, which are not those of `Audience`. */
const Share = { extendedNetwork: 1, contacts: 2 } as const;

export const shortComposer: Screen = { markup, open };

function open(view: View) {
  const box = view.find<HTMLTextAreaElement>('#txtPostQorAd');
  bindTypingRules(view.root, {
    txtPostQorAd: { accepted: accepted.freeText, longest: 350, counter: 'spnMessageCharCount' },
  });

  async function send(): Promise<void> {
    // Trimmed before the check, so a message of nothing but blanks is refused like an empty one.
    const text = box.value.trim();
    if (!check(box, text !== '', msgEntrMsgtxt)) return;
    // A choice of two: whenever `divShareExt` is not checked, the message goes to the contacts.
    const ShareVal = view.find<HTMLInputElement>('#divShareExt').checked
      ? Share.extendedNetwork
      : Share.contacts;
    const request = { QId: 0, Action: PostAction.create, QuestionText: withBreakMarks(text), ShareVal };
    // A failed save ends here, before the box is cleared, so the text is still there for another
    // try.
    if (!(await save(ManagePostAQuestionMessage, request, { failText: m_arrQorAdMsgs.msgFldSaveMsTxt })))
      return;
    ZNAlert(msgSuccSave);
    clearField(box);
  }

  // The tap has the same name as the imported request but runs `send`. The button is disabled
  // while `send` runs, so that a second tap doesn't post the message twice.
  return { taps: { ManagePostAQuestionMessage: () => whileDisabled(view.find('#btnSave'), send) } };
}
