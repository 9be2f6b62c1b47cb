/** The contact numbers of an ad. */
import { fetchUserRecord } from '../../../account/user/record.ts';
import { check, clearProblem } from '../../../core/forms.ts';
import { html } from '../../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../../core/messages/classifieds.ts';
import { stored } from '../../../core/store.ts';
import { accepted } from '../../../core/text.ts';
import { isProfessional } from '../../../core/user.ts';
import { COUNTRY_CODE } from '../../../device/numbers.ts';
import { addCard, type Box, bindBox, boxMarkup, type Form, type Section } from '../section.ts';

/**
 * Shared by the three boxes. The pattern in `without` turns 12-34-5678 into 1234-5678, because the
 * first hyphen has another one after it and the last has none.
 */
const NUMBER = {
  keypad: 'tel',
  // More than a number may have, so that a longer one is refused and not cut.
  longest: 20,
  accepted: `${accepted.digitsAndHyphen}+`,
  // The country code, and every hyphen but the last.
  without: new RegExp(`${COUNTRY_CODE.source}|-(?=.*-)`, 'g'),
} as const;
const FIRST: Box = { ...NUMBER, id: 'txtQorAContactNo', label: 'Contact Number 1', error: 'lblQAContactNo' };
const SECOND: Box = {
  ...NUMBER,
  id: 'txtQorAContactNo1',
  label: 'Contact Number 2',
  error: 'lblQAContactNo2',
};
const THIRD: Box = {
  ...NUMBER,
  id: 'txtQorAContactNo2',
  label: 'Contact Number 3',
  error: 'lblQAContactNo3',
};

/**
 * All three boxes are always built and bound. The third stays hidden unless the edited post has a
 * third number, and is then sent as an empty text.
 */
export function contacts(form: Form, required = false): Section {
  const { view, post } = form;
  addCard(
    form,
    html`<fieldset>
      <legend>Contact No. :</legend>
      ${boxMarkup({ ...FIRST, required })}${boxMarkup(SECOND)}
      <div ${!post?.CNTNO3 && html`hidden`}>${boxMarkup(THIRD)}</div>
    </fieldset>`,
  );
  const first = bindBox(form, FIRST, post?.CNTNO);
  const second = bindBox(form, SECOND, post?.CNTNO2);
  const third = bindBox(form, THIRD, post?.CNTNO3);
  first.addEventListener('input', () => clearProblem(second));
  for (const field of [second, third]) field.addEventListener('input', () => clearProblem(first));

  return {
    async start() {
      // An edited post keeps the numbers it was saved with, even if it has none.
      if (post) return;
      const number = await ownNumber(view.signal);
      // The number can arrive after the user has begun to type, so it goes only into a box that is
      // still empty.
      first.value ||= number;
    },
    // A missing required number is reported before any format is checked. After that an empty box
    // passes, and the first box with a malformed number ends the check.
    isValid: () =>
      check(first, !required || first.value !== '', msgs.msgEntrCnctnumber) &&
      [first, second, third].every((field) =>
        check(
          field,
          field.value === '' || QAfnCmn_ValidateContactNo(field.value),
          msgs.msgEntrValidCnctnumber,
        ),
      ),
    fill(record) {
      record.ContactNo = first.value;
      record.ContactNo2 = second.value;
      record.ContactNo3 = third.value;
    },
  };
}

/** A professional's first business number; anybody else's registered one. */
async function ownNumber(signal: AbortSignal): Promise<string> {
  if (!isProfessional()) return stored.read('REGMOB') ?? '';
  const record = await fetchUserRecord({ signal, overlay: false, failText: null });
  // The business numbers come as one text with commas: "111, 222" gives "111". Without a record or
  // an address the box stays empty.
  return record?.address?.ULCON.split(',')[0]?.trim() ?? '';
}

/**
 * Accepts exactly 10 digits, or 11 to 12 characters of digits and hyphens. 1234567890 and
 * 12345-67890 pass, while 12345-6789 fails, as it has 10 characters but not 10 digits.
 */
function QAfnCmn_ValidateContactNo(number: string): boolean {
  return /^(\d{10}|[\d-]{11,12})$/.test(number);
}
