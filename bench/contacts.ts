/** The page on which the benchmark draws, filters and ticks the invitation picker. */
import '../src/styles/app.css';
import type { RegisteredMobileRow } from '../src/api/invitations.ts';
import { contactsToInvite } from '../src/connections/invitations/inviteFriends.ts';
import { contactList } from '../src/connections/invitations/picker.ts';
import type { Person, SelectionList } from '../src/device/lists/selectionList.ts';
import fragment from '../src/screens/MInvites.htm?raw';

export interface ContactsRun {
  readyString: number;
  draw: number;
  slowestKey: number;
  tick: number;
  /** Rows whose markup or tick the tick changed. */
  changedRows: number;
}

export interface ContactsPage {
  measure(contacts: Person[], registered: RegisteredMobileRow[]): Promise<ContactsRun>;
}

(document.querySelector('main') as HTMLElement).innerHTML = fragment;
const root = document.querySelector('#divInviteContactsInfo') as HTMLElement;
const find = <E extends HTMLElement>(selector: string) => root.querySelector(selector) as E;
/**
 * A timeout set in a frame callback runs once that frame's rendering is over.
 */
const painted = () => new Promise((done) => requestAnimationFrame(() => setTimeout(done)));

/** Milliseconds from the start of a frame's work until that frame is painted. */
async function time(work: () => void): Promise<number> {
  // Earlier changes are painted first, so that their cost stays out of this figure.
  await painted();
  // What follows goes on within the new frame, before it is rendered, so the wait for a frame
  // isn't counted.
  await new Promise(requestAnimationFrame);
  const start = performance.now();
  work();
  await new Promise((done) => setTimeout(done));
  return performance.now() - start;
}

function emptyList(): SelectionList<Person> {
  return contactList(root, 'filter', 'Empty');
}

/** Types until no row is left, then clears the box, which brings all rows back. */
async function slowestKey(): Promise<number> {
  const box = find<HTMLInputElement>('#filter');
  const times: number[] = [];
  for (const text of ['r', 're', 'red', 'redx', '']) {
    box.value = text;
    times.push(await time(() => box.dispatchEvent(new Event('input'))));
  }
  return Math.max(...times);
}

/**
 * Pairs each row element with its markup and its tick. The tick is added because clicking a
 * checkbox changes its `checked` property but not its markup.
 */
function rowStates(): [row: Element, state: string][] {
  return [...root.querySelectorAll('li')].map((row) => [
    row,
    row.outerHTML + row.querySelector('input')?.checked,
  ]);
}

async function measure(contacts: Person[], registered: RegisteredMobileRow[]): Promise<ContactsRun> {
  const list = emptyList();
  // Picking out and sorting the contacts counts as part of the drawing.
  const draw = await time(() => list.showRows(contactsToInvite(contacts, registered)));
  // Taken before anything is typed or ticked, so it holds the list as first drawn.
  const ready = find('.groups').innerHTML;
  const key = await slowestKey();
  const before = new Map(rowStates());
  const tick = await time(() => find('li input').click());
  // Rows are compared by element, so a row that was built anew counts as changed even if its
  // markup is the same.
  const changedRows = rowStates().filter(([row, state]) => before.get(row) !== state).length;

  // The list is set up again outside the timed work, which then holds only the unhiding and the
  // markup.
  emptyList();
  const readyString = await time(() => {
    find('.body').hidden = false;
    find('.groups').innerHTML = ready;
  });
  return { readyString, draw, slowestKey: key, tick, changedRows };
}

Object.assign(window, { measure } satisfies ContactsPage);
