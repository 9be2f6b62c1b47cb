/** The popup with the user's friends who recommend a professional, and their numbers. */
import './recommendersPopup.css';
import type { RecommenderEntry } from '../api/discovery.ts';
import { OpenModalPopUp } from '../core/dialogs.ts';
import { hostElement, html, type Markup, show } from '../core/markup.ts';
import { m_arrSrchRsltsMsgs } from '../core/messages/discovery.ts';
import { GetMobileLink } from '../core/text.ts';

/** Who recommends the professional. */
export function GetPreferredByDetails(friends: RecommenderEntry[], recommendations: number): void {
  // The larger of the two numbers is used, so the count of others below can't fall under zero.
  // With 3 friends and 10 recommendations the popup says 10 in total and 7 others; with 3 friends
  // and only 2 recommendations it says 3 and 0.
  const total = Math.max(recommendations, friends.length);
  openContacts({
    heading: `TOTAL RECOMMENDATIONS : ${total}`,
    above: `Your Friends : ${friends.length}`,
    rows: friendRows(friends),
    below: `Others : ${total - friends.length}`,
  });
}

/** Lists the friends to ask about a professional who has no number. */
export function GetPreferredByDetailsForCall(friends: RecommenderEntry[]): void {
  const rows = friends.map((friend) => {
    // This is undefined for a friend without a name or number; the check on the next line then
    // drops the dash together with the link, and the friend's row stays.
    const number = dialLink(friend);
    return html`<tr><td class="person">${friend.PB}${number && html` - ${number}`}</td></tr>`;
  });
  openContacts({
    heading: '',
    above: `${m_arrSrchRsltsMsgs.PreferredByCount} (${friends.length})`,
    rows: html`<tr><th>Koviras</th></tr>${rows}`,
    below: '',
  });
}

/** Lists friends under a heading alone. */
export function showFriendsAndNumbers(heading: string, friends: RecommenderEntry[]): void {
  openContacts({ heading, above: '', rows: friendRows(friends), below: '' });
}

/**
 * Unlike the rows for a call, these put the link in a second cell, which is there even when the
 * friend has no link, so the columns stay aligned.
 */
function friendRows(friends: RecommenderEntry[]): Markup {
  return html`${friends.map((friend) => html`<tr><td class="person">${friend.PB}</td><td>${dialLink(friend)}</td></tr>`)}`;
}

function dialLink({ PB, PBMN }: RecommenderEntry): Markup | undefined {
  // Both fields must be filled: a number without a name gives no link either.
  return PB && PBMN ? GetMobileLink(PBMN) : undefined;
}

interface Contacts {
  heading: string;
  above: string;
  rows: Markup;
  below: string;
}

/**
 * The three exported functions fill the same page elements, so each passes all four parts. An
 * empty string is written too, because it clears the text that an earlier popup left there.
 */
function openContacts({ heading, above, rows, below }: Contacts): void {
  hostElement('txtHdrPopupTitle').textContent = heading;
  hostElement('txtPopupTitle').textContent = above;
  show(hostElement('tblKoviraContacts'), rows);
  hostElement('txtOthPopupTitle').textContent = below;
  OpenModalPopUp('KoviraContactsModal');
}
