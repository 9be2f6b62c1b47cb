/** When an event takes place, and from when a rental is available. */
import { EventLength } from '../../../api/classifieds.ts';
import { check } from '../../../core/forms.ts';
import { html, type Markup } from '../../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../../core/messages/classifieds.ts';
import {
  checkComplete,
  checkNotPast,
  keepEndAfterStart,
  LAST_DAY,
  limitToToday,
  QR_CheckTimeValidation,
  startAtServerTime,
} from '../../../device/dates/fields.ts';
import { addCard, errorLine, type Form, type Section } from '../section.ts';

/**
 * Adds one date field, filled from the edited post if there is one. The field is built before
 * `start` runs, because `startDates` works on the element itself.
 */
export function availability(form: Form): Section {
  addCard(
    form,
    html`<div class="field">
      <label for="dtQADate1">Availability</label><input id="dtQADate1" type="date" max="${LAST_DAY}">
    </div>`,
  );
  const date = prefilled(form, '#dtQADate1', form.post?.DT1);
  return {
    start: () => startDates(form, [date]),
    isValid: () => checkComplete(date) && checkNotPast(date),
    fill(record) {
      record.QADate1 = date.value;
    },
  };
}

export function eventDates(form: Form): Section {
  const { view, post } = form;
  addCard(
    form,
    html`<label class="all-day">All-Day<button id="divOnOff" role="switch" data-tap="ShowOrHideTimeControls"></button></label>
      ${dateAndTime(1, 'From')}${dateAndTime(2, 'To')}${errorLine('lblQADate')}`,
  );
  const fromDate = prefilled(form, '#dtQADate1', post?.DT1);
  const toDate = prefilled(form, '#dtQADate2', post?.DT2);
  // The time field takes hours and minutes, so a stored 18:30:00 is cut to 18:30. For a new post
  // this is undefined, and `prefilled` turns it into an empty text.
  const fromTime = prefilled(form, '#divDtQATime1', post?.TM1.slice(0, 5));
  const toTime = prefilled(form, '#divDtQATime2', post?.TM2.slice(0, 5));
  // Holds the elements and not their values, so the later check in `isEndAfterStart` sees what the
  // user has entered by then.
  const period = { fromDate, fromTime, toDate, toTime };
  keepEndAfterStart(period);
  // A new post has no flag to compare, so it starts as a timed event.
  let isAllDay = post?.AD === EventLength.allDay;

  function draw(): void {
    view.find('#divOnOff').setAttribute('aria-checked', String(isAllDay));
    // The time fields are only hidden and keep their values, so switching All-Day off again brings
    // the same times back.
    for (const cell of view.findAll('#tdTime1, #tdTime2')) cell.hidden = isAllDay;
  }

  function ShowOrHideTimeControls(): void {
    isAllDay = !isAllDay;
    // The switch is a button and fires no `input` event, so the form has to be told of the change.
    form.markChanged();
    draw();
  }

  /** An end time that was moved comes into view before it is posted. */
  function isEndAfterStart(): boolean {
    const isInOrder = QR_CheckTimeValidation(period);
    if (!isInOrder) toTime.focus();
    return isInOrder;
  }

  draw();
  return {
    start: () => startDates(form, [fromDate, fromTime, toDate, toTime]),
    taps: { ShowOrHideTimeControls },
    // With both dates empty the message asks for both; with only the start missing it asks for the
    // start. Date fields give year, month and day with leading zeros, so comparing them as text
    // follows the calendar, and an event may end on the day it starts. All-day events skip the
    // checks of the times.
    isValid: () =>
      check(fromDate, fromDate.value !== '', toDate.value ? msgs.msgEventStartDt : msgs.msgRqstEventDates) &&
      check(toDate, toDate.value !== '', msgs.msgEventEndDt) &&
      checkNotPast(fromDate) &&
      check(toDate, toDate.value >= fromDate.value, msgs.msgEvenDateDiff) &&
      (isAllDay || (checkComplete(fromTime) && checkComplete(toTime) && isEndAfterStart())),
    fill(record) {
      record.AllDayFlag = isAllDay ? EventLength.allDay : EventLength.timed;
      record.QADate1 = fromDate.value;
      record.QADate2 = toDate.value;
      // The hidden time fields may still hold values, so an all-day event sends empty texts in
      // their place.
      record.QATime1 = isAllDay ? '' : fromTime.value;
      record.QATime2 = isAllDay ? '' : toTime.value;
    },
  };
}

/**
 * The number ends the ids that `eventDates` and `draw` search for, 1 for the start and 2 for the
 * end. Both date fields point to the same error line.
 */
function dateAndTime(number: 1 | 2, end: string): Markup {
  return html`<div class="date-time">
    <div class="field">
      <label for="dtQADate${number}" class="required">${end} Date</label>
      <input id="dtQADate${number}" type="date" max="${LAST_DAY}" required aria-describedby="lblQADate">
    </div>
    <div id="tdTime${number}" class="field">
      <label for="divDtQATime${number}">${end} Time</label><input id="divDtQATime${number}" type="time">
    </div>
  </div>`;
}

function prefilled({ view }: Form, selector: string, value = ''): HTMLInputElement {
  const field = view.find<HTMLInputElement>(selector);
  // Setting the default also sets the shown value, as long as the field has not been edited.
  field.defaultValue = value;
  return field;
}

/**
 * A new post gets its fields started from the server's time. An edited one keeps its saved values,
 * and only its date fields are limited, so time fields are filtered out first.
 */
function startDates({ view, post }: Form, fields: HTMLInputElement[]): unknown {
  return post
    ? limitToToday(fields.filter(({ type }) => type === 'date'))
    : startAtServerTime(fields, view.signal);
}
