/** A professional's locations on Edit Profile: the main address's pictures, and a card for each further one. */

import { LocationAction, ManageUserLocationsNew } from '../../api/locations.ts';
import { GetUserLocationsDetailsNew, type UserLocationRow } from '../../api/places.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { KoviraConfirm, ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { m_arrEdtPrfleMsgs, m_arrLocationsMsgs } from '../../core/messages/account.ts';
import { callServer } from '../../core/server.ts';
import { core, isApp } from '../../core/state.ts';
import { callLinks, placeWithPincode } from '../../places/businessLocations.ts';
import { rowAction } from '../../shell/rowAction.ts';
import { openOver } from '../../shell/screens.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { pictureTiles, type StripName } from './locationPictures.ts';

/**
 * Draws a professional's further locations as cards, and carries out the taps on them. Starting
 * stores the main address's id and the owner's name before the list loads, because drawing needs
 * both: one to leave the main address out, the other to fill the cards. After an edit or a removal
 * the list is first corrected from the rows at hand and then fetched again, so the screen is right
 * even if that fetch fails. Pictures use two strips, one for the main address and one that is
 * refilled for whichever card was tapped.
 */
type CardTap = 'EP_ManageLocationImages' | 'EditLocationData' | 'DeleteLocationDetails';
const tap = tapFor<Record<CardTap, (location: number) => unknown>>();

export function businessLocations(view: View, showPicturesView: () => void) {
  const strips = {
    main: pictureTiles('main', view.find('#divNewLoctnImgDisplay'), view),
    further: pictureTiles('further', view.find('#divLoctnImgDisplay'), view),
  };
  // Stays 0 until start() sets it. Drawing and adding compare row ids with it to tell the main
  // address from the further ones.
  let mainId = 0;
  let ownerName = '';
  /** Sent as a text when the screen opens, and as a number whenever the list is loaded again. */
  let ownerId: string | number = core.m_strUserId;
  /** How many pictures a location may have. */
  let limit = 0;

  /** The main address included, which has no card. */
  const locations = new ServerContent(view.find('#divEPLocations'), view, {
    async load(signal) {
      const request = { LctnUserID: ownerId };
      // Runs after the request object was built, so the first request still carries the text and
      // later ones the number.
      ownerId = Number(ownerId);
      const reply = await callServer(GetUserLocationsDetailsNew, request, { signal });
      // A failed call or a limit of 0 keeps the last known limit.
      limit = reply?.pictureLimit || limit;
      return reply?.locations;
    },
    draw(rows) {
      const cards = rows.filter(({ LID }) => LID !== mainId).map((row) => locationCard(row, ownerName));
      return html`${cards.length > 0 && html`<h2>Additional Listing/Location</h2>`}${cards}
        <button id="lnkKoviraLstng" type="button" data-tap="OpenLocationScreen">${addLinkText(rows.length, cards.length)}</button>`;
    },
  });
  const rows = () => locations.data ?? [];
  const withId = (id: number) => rows().find(({ LID }) => LID === id);

  // Without a main address nothing is loaded at all. Otherwise the main pictures and the list are
  // fetched side by side, and the promise settles on both.
  async function start(main: number, name: string): Promise<void> {
    if (!main) return;
    mainId = main;
    ownerName = capitalizeFirstLetter(name);
    await Promise.all([strips.main.load(main), locations.open()]);
  }

  async function edit(location?: UserLocationRow): Promise<void> {
    // The visit is switched to the editor's page before it opens, and back to this screen's page
    // afterwards, also when nothing was saved.
    ManageScreenNavigations('MLocations.htm');
    const saved = await openOver('MLocations.htm', location);
    // This screen may have been closed while the editor was open. Throwing here keeps the steps
    // below from working on a view that is gone.
    view.signal.throwIfAborted();
    ManageScreenNavigations(view.page);
    if (!saved) return;
    // Shown even if the list can't be fetched again: the next edit starts from it.
    const known = withId(saved.LID);
    // A known row is replaced where it stands and an unknown one is appended. With rows 5 and 8,
    // saving 8 gives 5 and the new 8, while saving 9 gives 5, 8 and 9.
    locations.show(known ? rows().map((row) => (row === known ? saved : row)) : [...rows(), saved]);
    await locations.reload();
  }

  /** A lone further location without an address is completed before another is added. */
  function OpenLocationScreen(): Promise<void> {
    // For an empty list the first entry is undefined, which makes edit() start without a location,
    // just as it does for two or more rows.
    const [only, ...others] = rows();
    return edit(only && others.length === 0 && only.LID !== mainId && !only.LA ? only : undefined);
  }

  function EP_ManageLocationImages(id: number): void {
    const location = withId(id);
    // The list may have been loaded again since the card was drawn, so its id need not be there
    // any more.
    if (!location) return;
    // The text names a fixed size, but the server decides it.
    const hint = m_arrLocationsMsgs.msgUploadLctnPctre.replace('4 MB', `${core.m_nGlobalFileSize} MB`);
    // The limit and the closing characters are appended here, so the message text has to break off
    // right before the number.
    view.find('#lblPicInfo').textContent = `${hint}${limit}).`;
    // Uses the pictures that came with the row, so no request is needed before the view is shown.
    strips.further.show(location, limit);
    showPicturesView();
  }

  async function Lctns_ViewImages(strip: StripName, picture: number): Promise<void> {
    // True can also follow a failed save. The list is fetched again because its rows carry the
    // pictures that the next tap on a card shows.
    if (await strips[strip].open(picture)) await locations.reload();
  }

  async function DeleteLocationDetails(id: number): Promise<void> {
    // The count includes the main address, which has no card. A single card beside the main
    // address can therefore be removed, while a location that is the only one is refused before
    // any question is asked.
    if (rows().length === 1) return refuseLastRemoval();
    if (!(await removeLocation(id))) return;
    // The card goes even if the list can't be fetched again.
    locations.show(rows().filter(({ LID }) => LID !== id));
    await locations.reload();
  }

  return {
    start,
    taps: {
      OpenLocationScreen,
      // The row is looked up at the tap, so the editor starts from the latest list and not from
      // the row the card was drawn with.
      EditLocationData: (id: number) => edit(withId(id)),
      EP_ManageLocationImages,
      Lctns_ViewImages,
      DeleteLocationDetails,
    },
  };
}

/**
 * Takes both counts because the main address is a row without a card. 0 rows ask for a first
 * address, 1 row with 0 cards offers additional locations, and 2 rows with 1 card offer another.
 */
function addLinkText(locations: number, cards: number): string {
  if (locations === 0) return '+ Add a Business Address';
  return cards > 0 ? '+ Add another Listing/Location' : 'Add Additional Locations/Businesses';
}

/**
 * Changes the first character only: "corner shop" becomes "Corner shop". An empty text stays
 * empty.
 */
function capitalizeFirstLetter(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

function locationCard(location: UserLocationRow, ownerName: string): Markup {
  const { LID, CN, TTL, LA, LM, LCNJ } = location;
  // Ties each button to this row's LID, which the tap hands back as its only argument.
  const action = (name: CardTap, icon: string, label: string) => rowAction(icon, label, tap(name, LID));
  return html`<article class="card">
    <dl class="pairs business-location">
      <div><dt>Name</dt><dd>${ownerName}</dd></div>
      <div><dt>Business Name</dt><dd>${CN}</dd></div>
      <div><dt>Title/Designation</dt><dd>${TTL}</dd></div>
      <div><dt>Address</dt><dd class="multiline">${[LA, placeWithPincode(location)].join('\n').trim()}</dd></div>
      <div><dt>Landmark</dt><dd>${LM}</dd></div>
      <div><dt>Contact Number(s)</dt><dd>${callLinks(LCNJ.map((entry) => entry.LCNJ))}</dd></div>
    </dl>
    <div class="card-foot">
      ${action('EP_ManageLocationImages', 'picture', 'Add Pictures')}
      ${action('EditLocationData', 'edit', 'Edit')}
      ${action('DeleteLocationDetails', 'trash', 'Remove')}
    </div>
  </article>`;
}

/**
 * The app gets a dialog with a single button and its answer is ignored. Elsewhere a plain alert
 * does.
 */
async function refuseLastRemoval(): Promise<void> {
  const message = m_arrEdtPrfleMsgs.msgDeleteSingleRecord;
  if (isApp()) await KoviraConfirm({ message, title: 'Alert', proceed: 'Ok' });
  else ZNAlert(message);
}

/**
 * Blank form fields for a request that only needs an action and an id.
 */
const NO_FORM = {
  strLAddress: '',
  strLCity: '',
  strLArea: '',
  strLCompanyName: '',
  strLLandMark: '',
  nStrLatitude: '',
  nStrLongitude: '',
  strState: '',
  strContactNumbers: '',
  nCoordinates: 0,
  nUptFlag: 0,
  Title: '',
  PinCode: '',
} as const;

/**
 * Asks first, then sends the id with the remove action. The caller takes the card away only when
 * this gives true.
 */
function removeLocation(nLAutoID: number): Promise<boolean> {
  const request = { ...NO_FORM, nAction: LocationAction.remove, nLAutoID };
  return confirmAndSave(ManageUserLocationsNew, request, {
    question: m_arrLocationsMsgs.msgCnfrmLctnDlte,
    deletes: true,
    doneText: m_arrLocationsMsgs.msgDlteSucc,
    failText: m_arrLocationsMsgs.msgFailUpd,
    overlay: true,
  });
}
