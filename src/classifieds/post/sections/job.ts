/** The fields of a job ad. */
import { check, checkFilled, typedIn } from '../../../core/forms.ts';
import { html } from '../../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../../core/messages/classifieds.ts';
import { checkMobileRegExpr } from '../../../core/text.ts';
import { COUNTRY_CODE } from '../../../device/numbers.ts';
import { addCard, type Box, bindBox, boxMarkup, type Form, type Section } from '../section.ts';
import { AMOUNT } from './prices.ts';

/**
 * Makes a box that must be filled in and takes up to 60 characters. A box that differs spreads the
 * result and puts its own values after it: `CONTACT` does this, so its limit of 30 replaces the
 * 60.
 */
const required = (id: string, label: string, error: string): Box => ({
  id,
  label,
  error,
  longest: 60,
  required: true,
});

const COMPANY = required('txtQorACmpyName', 'Company Name', 'lblQACmpName');
const JOB_TITLE = required('txtQorAJobTtl', 'Title of the Job', 'lblQAJobTtl');
const QUALIFICATION = required('txtQorAQuaflctn', 'Qualification', 'lblQAQuaflctn');
const EXPERIENCE = required('txtQorAExprnce', 'Experience', 'lblQAExprnce');
/**
 * `AMOUNT` comes first in the spread, so values added after it win. Neither salary box is marked
 * as required, and `isValid` in `jobTerms` does not look at them, so an ad can go out without a
 * salary.
 */
const SALARY_FROM: Box = { ...AMOUNT, id: 'txtQorASalFrom', label: 'From', longest: 30 };
const SALARY_TO: Box = { ...AMOUNT, id: 'txtQorASalTo', label: 'To', longest: 30 };
const CONTACT: Box = {
  ...required('txtQorAContact', 'Contact', 'lblQAContct'),
  hint: 'Email or Contact No.',
  keypad: 'email',
  longest: 30,
};

const EMAIL_OR_NUMBERS = /^([\w.-]+@([a-z\d-]+\.)+[a-z\d]{2,4}|(\d{10})+)$/i;

/** An e-mail address, or a mobile number without the blanks, hyphens and country code with which people write it. */
function contactIn(field: HTMLInputElement): string {
  const number = typedIn(field).replace(/[ -]/g, '').replace(COUNTRY_CODE, '');
  return checkMobileRegExpr(number) ? number : typedIn(field);
}

export function employer(form: Form): Section {
  addCard(form, html`${[COMPANY, JOB_TITLE].map(boxMarkup)}`);
  const company = bindBox(form, COMPANY, form.post?.CPN);
  const jobTitle = bindBox(form, JOB_TITLE, form.post?.JT);
  return {
    isValid: () =>
      checkFilled(company, msgs.msgEntrCompanyName) && checkFilled(jobTitle, msgs.msgEntrJobTitle),
    fill(record) {
      record.CompanyName = typedIn(company);
      record.JobTitle = typedIn(jobTitle);
    },
  };
}

export function jobTerms(form: Form): Section {
  const { post } = form;
  addCard(
    form,
    html`${[QUALIFICATION, EXPERIENCE].map(boxMarkup)}
      <fieldset><legend>Salary Range</legend><div class="pair">${[SALARY_FROM, SALARY_TO].map(boxMarkup)}</div></fieldset>
      ${boxMarkup(CONTACT)}`,
  );
  const qualification = bindBox(form, QUALIFICATION, post?.QAFCN);
  const experience = bindBox(form, EXPERIENCE, post?.EX);
  const salaryFrom = bindBox(form, SALARY_FROM, post?.SALF);
  const salaryTo = bindBox(form, SALARY_TO, post?.SALT);
  const contact = bindBox(form, CONTACT, post?.CNT);
  return {
    // The checks stop at the first that fails, so one problem is shown at a time. The contact is
    // tested for being filled before its form is tested, which gives an empty box its own message.
    isValid: () =>
      checkFilled(qualification, msgs.msgEntrQualification) &&
      checkFilled(experience, msgs.msgEntrExperience) &&
      checkFilled(contact, msgs.msgEntrCntctNoorEmail) &&
      check(contact, EMAIL_OR_NUMBERS.test(contactIn(contact)), msgs.msgEntrValidCntctNoorEmail),
    fill(record) {
      record.Qualification = typedIn(qualification);
      record.Experience = typedIn(experience);
      record.SalFrom = typedIn(salaryFrom);
      record.SalTo = typedIn(salaryTo);
      // Goes through `contactIn` as the check does, so the text that was tested is the text that
      // is saved.
      record.ContactNOorEmail = contactIn(contact);
    },
  };
}
