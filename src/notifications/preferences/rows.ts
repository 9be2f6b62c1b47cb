/** The rows of the preferences screen. */
import { CATEGORY_CODES, type Preference, SAVE_FIELDS } from '../../api/preferences.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import type { View } from '../../shell/view.ts';

/**
 * Draws the four groups of the preferences screen into containers that the markup must already
 * have. The switches are written without a state; the preferences code finds each by its id and
 * sets it once the values have arrived, so the rows must be drawn before that. A tap hands the
 * preference's name back to ManageSystemNtfctns.
 */
const tap = tapFor<{ ManageSystemNtfctns(name: Preference): unknown }>();

/**
 * The keys become element ids. These rows have a check mark in place of a switch, so nothing here
 * is loaded or saved.
 */
const ALWAYS_ON = {
  divWhenFrndJoins: 'When a friend joins',
  divNewConnWeekly: 'New connections (weekly)',
  divWhenFrndRvwPrfsnl: 'When a friend reviews a Professional',
  divRcmdsAndRvws: html`When someone recommends/<wbr>reviews you`,
  divMsgFrmConnctdPrfsnl: 'Messages from connected Professionals',
};

/** The preference for shared posts has no switch. It is loaded and saved with the others. */
const CLASSIFIED_SWITCHES: [Preference, string][] = [
  ['WFPC', 'When a friend posts a classified'],
  ['WSRP', 'When someone replies to your post'],
  ['WNPT', 'When there is a new post in a thread you have commented on'],
];

/**
 * The Record type demands a label for each code in CATEGORY_CODES. The order of the table's rows
 * comes from that array, not from this object.
 */
const CATEGORY_LABELS: Record<(typeof CATEGORY_CODES)[number], string> = {
  PP: 'Offers & Promotions',
  OS: 'Online Sales',
  RES: 'Real Estate Sales',
  PR: 'Property Rentals',
  ENQ: 'Enquiries',
  EV: 'Events',
  JL: 'Job Listings',
  OTH: 'General Posts',
};

export function drawRows(view: View): void {
  show(view.find('#lstSystemNtfcns'), html`${Object.entries(ALWAYS_ON).map(alwaysOnRow)}`);
  show(view.find('#lstClassifiedNtfcns'), html`${CLASSIFIED_SWITCHES.map(switchRow)}`);
  show(view.find('#tblCategoryNtfcns'), html`${CATEGORY_CODES.map(categoryRow)}`);
  show(view.find('#lstCalendarNtfcn'), switchRow(['TBD', 'Daily Hindu Calendar']));
}

/**
 * The id is built from the save field, not from the preference's own name. Drawing and setting a
 * switch must both go through here, or the lookup misses it.
 */
export function switchId(name: Preference): string {
  return `div${SAVE_FIELDS[name]}`;
}

function alwaysOnRow([id, label]: [string, string | Markup]): Markup {
  return html`<li id="${id}" class="row">${label}<i class="icon" data-icon="check" role="img" aria-label="Always on"></i></li>`;
}

function switchRow([name, label]: [Preference, string]): Markup {
  return html`<li class="row">${label}${toggle(name, label)}</li>`;
}

/**
 * One category makes two preferences by prefixing its code: PP gives ENPP and NBPP.
 */
function categoryRow(code: keyof typeof CATEGORY_LABELS): Markup {
  const label = CATEGORY_LABELS[code];
  return html`<tr>
    <th scope="row">${label}</th>
    <td>${toggle(`EN${code}`, `${label}, Extended Network`)}</td>
    <td>${toggle(`NB${code}`, `${label}, Nearby`)}</td>
  </tr>`;
}

/** It gets its state, and so shows, when the preferences have loaded. */
function toggle(name: Preference, label: string): Markup {
  return html`<button id="${switchId(name)}" role="switch" aria-label="${label}" ${tap('ManageSystemNtfctns', name)}></button>`;
}
