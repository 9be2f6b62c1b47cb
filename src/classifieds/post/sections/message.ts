/** What every post has: a title, a text and an audience. */
import { Audience, LONGEST_POST } from '../../../api/classifieds.ts';
import { check, checkFilled, typedIn } from '../../../core/forms.ts';
import { html } from '../../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../../core/messages/classifieds.ts';
import { withBreakMarks } from '../../../core/text.ts';
import { ownRecord } from '../../../core/user.ts';
import { bindTypingRules } from '../../../device/typingRules.ts';
import { onThroughFriends } from '../../../discovery/searchHome/counts.ts';
import { addCard, bindBox, boxMarkup, errorLine, type Form, type Section } from '../section.ts';

/**
 * Has no hint, as that depends on the category: `title` adds it when it draws the box.
 */
const TITLE = { id: 'txtQorATitle', label: 'Title', longest: 60, required: true, error: 'lblQATitle' };
const SHORTEST_TITLE = 10;
const SHORTEST_TEXT = 20;

export function title(form: Form): Section {
  const { hint, missing } = form.category.title;
  addCard(form, boxMarkup({ ...TITLE, hint }));
  const field = bindBox(form, TITLE, form.post?.QT);
  return {
    // An empty title gets the category's own message, and a short one the general message. With a
    // minimum of 10, a title of 9 characters fails and one of 10 passes.
    isValid: () =>
      checkFilled(field, missing) &&
      check(field, typedIn(field).length >= SHORTEST_TITLE, msgs.msgEnterMin10Title),
    fill(record) {
      record.QorATitle = typedIn(field);
    },
  };
}

export function text(form: Form): Section {
  // `missing` is both a message and a switch. A category that has none makes the text optional:
  // the label and the textarea lose their required marks, and `isValid` accepts an empty box.
  const { label = 'Description', hint, missing } = form.category.text;
  addCard(
    form,
    html`<div class="field">
      <label for="txtPostQorAd" class="${missing && 'required'}">${label}</label>
      <textarea id="txtPostQorAd" rows="5" placeholder="${hint}" ${missing && html`required`}
        aria-describedby="lblPQorAdMandatoryDiv"></textarea>
      <div class="below">
        ${errorLine('lblPQorAdMandatoryDiv')}
        <p id="spnQATextCount" class="counter"></p>
      </div>
    </div>`,
  );
  const field = form.view.find<HTMLTextAreaElement>('#txtPostQorAd');
  field.value = form.post?.QA ?? '';
  bindTypingRules(form.view.root, { txtPostQorAd: { longest: LONGEST_POST, counter: 'spnQATextCount' } });
  return {
    // Even an optional text has to be long enough once something is in the box: 19 characters fail
    // and 20 pass. The empty case is split off first, since otherwise an optional text left blank
    // would fail on its length.
    isValid: () =>
      field.value === ''
        ? check(field, !missing, missing ?? '')
        : check(field, typedIn(field).length >= SHORTEST_TEXT, msgs.msgEntrMin20Msgtxt),
    checkedLast: !missing,
    fill(record) {
      // The break marks are added only here, after the check, so they don't count towards the
      // minimum of 20 characters.
      record.QuestionText = withBreakMarks(typedIn(field));
    },
  };
}

export function audience(form: Form): Section {
  const choices = [
    {
      id: 'rbnFriends',
      value: Audience.friends,
      label: html`Friends <span id="spnQAFriendsCnt"></span>`,
    },
    {
      id: 'rbnFofF',
      value: Audience.friendsOfFriends,
      label: html`Friends &amp; Their Friends <span id="spnQAFandFCnt"></span>`,
    },
    { id: 'rbnEveryone', value: Audience.everyone, label: form.category.everyone ?? 'All Kovira Users' },
  ];
  // A new post starts with everyone selected, as does an edited post whose row has no share value.
  const saved = form.post?.SV ?? Audience.everyone;
  const radios = choices.map(
    ({ id, value, label }) =>
      html`<label class="tick"><input id="${id}" type="radio" name="audience" ${value === saved && html`checked`}><span>${label}</span></label>`,
  );
  addCard(form, html`<fieldset><legend>Share this post with</legend>${radios}</fieldset>`);
  // Reads the user's record afresh on each call, so it can run again when the counts have changed.
  // A missing record or count shows as "(0)". It runs once when the card is drawn, and is then
  // handed to `onThroughFriends` for later calls.
  function showCounts(): void {
    const user = ownRecord();
    form.view.find('#spnQAFriendsCnt').textContent = `(${user?.FC ?? 0})`;
    form.view.find('#spnQAFandFCnt').textContent = `(${user?.FAFC ?? 0})`;
  }
  showCounts();
  onThroughFriends(form.view.signal, showCounts);
  const isChosen = ({ id }: { id: string }) => form.view.find<HTMLInputElement>(`#${id}`).checked;
  return {
    fill(record) {
      // If the saved value matches none of the three choices, no radio starts out checked. Unless
      // the user picks one, the saved value is then sent back unchanged.
      record.ShareVal = choices.find(isChosen)?.value ?? saved;
    },
  };
}
