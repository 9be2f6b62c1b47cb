/** A professional's locations on Edit Profile: the main address's pictures, and a card for each further one. */

import { LocationAction, ManageUserLocationsNew } from '../../api/locations.ts';
import { GetUserLocationsDetailsNew, type UserLocationRow } from '../../api/places.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { KoviraConfirm, ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { m_arrEdtPrfleMsgs, m_arrLocationsMsgs } from '../../core/messages/account.ts';
import { callServer, recordsIn } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { core, isApp } from '../../core/state.ts';
import { parseJson } from '../../core/store.ts';
import { trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { callLinks, placeWithPincode } from '../../places/businessLocations.ts';
import { rowAction } from '../../shell/rowAction.ts';
import { openOver } from '../../shell/screens.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { pictureTiles, type StripName } from './locationPictures.ts';

type CardTap = 'EP_ManageLocationImages' | 'EditLocationData' | 'DeleteLocationDetails';
const tap = tapFor<Record<CardTap, (location: number) => unknown>>();

export function businessLocations(view: View, showPicturesView: () => void) {
  const strips = {
    main: pictureTiles('main', view.find('#divNewLoctnImgDisplay'), view.signal),
    further: pictureTiles('further', view.find('#divLoctnImgDisplay'), view.signal),
  };
  const nextSignal = latest(view);
  let mainId = 0;
  let ownerName = '';
  /** The main address included. */
  let locations: UserLocationRow[] = [];
  let limit = 0;

  const withId = (id: number) => locations.find(({ LID }) => numberOf(LID) === id);

  async function start(main: number, name: unknown): Promise<void> {
    if (!main) return;
    mainId = main;
    ownerName = capitalizeFirstLetter(trimmed(name));
    view.find('#divEPLocations').hidden = false;
    await Promise.all([strips.main.load(main), GetUserLocationsDetails()]);
  }

  async function GetUserLocationsDetails(): Promise<void> {
    const request = { LctnUserID: core.m_strUserId };
    const reply = await callServer(GetUserLocationsDetailsNew, request, { signal: nextSignal() });
    if (!reply) return;
    limit = numberOf(reply[2]) || limit;
    PopulateLocationDetails(reply[0] === '1' ? recordsIn(parseJson(reply[1])) : []);
  }

  function PopulateLocationDetails(rows: UserLocationRow[]): void {
    locations = rows;
    const cards = rows
      .filter(({ LID }) => numberOf(LID) !== mainId)
      .map((row) => locationCard(row, ownerName));
    show(view.find('#divLctnsBlock'), html`${cards}`);
    view.find('#divLctnsBlockTitle').hidden = cards.length === 0;
    view.find('#lnkKoviraLstng').textContent = addLinkText(rows.length, cards.length);
  }

  async function edit(location?: UserLocationRow): Promise<void> {
    ManageScreenNavigations('MLocations.htm');
    const saved = await openOver('MLocations.htm', location);
    if (!view.signal.aborted) ManageScreenNavigations(view.page);
    if (!saved) return;
    // Shown even if the list can't be fetched again: the next edit starts from it.
    const before = withId(numberOf(saved.LID));
    PopulateLocationDetails(
      before ? locations.map((row) => (row === before ? saved : row)) : [...locations, saved],
    );
    await GetUserLocationsDetails();
  }

  /** A lone further location without an address is completed before another is added. */
  function OpenLocationScreen(): Promise<void> {
    const [only] = locations.length === 1 ? locations : [];
    return edit(only && numberOf(only.LID) !== mainId && !only.LA ? only : undefined);
  }

  function EP_ManageLocationImages(location: number): void {
    // The text names a fixed size, but the server decides it.
    const hint = m_arrLocationsMsgs.msgUploadLctnPctre.replace('4 MB', `${core.m_nGlobalFileSize} MB`);
    view.find('#lblPicInfo').textContent = `${hint}${limit}).`;
    strips.further.draw({ location, pictures: recordsIn(withId(location)?.LI), limit });
    showPicturesView();
  }

  async function Lctns_ViewImages(strip: StripName, picture: number): Promise<void> {
    if (await strips[strip].open(picture)) await GetUserLocationsDetails();
  }

  async function DeleteLocationDetails(id: number): Promise<void> {
    if (locations.length === 1) return refuseLastRemoval();
    if (!(await removeLocation(id))) return;
    // The card goes even if the list can't be fetched again.
    PopulateLocationDetails(locations.filter((location) => location !== withId(id)));
    await GetUserLocationsDetails();
  }

  return {
    start,
    taps: {
      OpenLocationScreen,
      EditLocationData: (id: number) => edit(withId(id)),
      EP_ManageLocationImages,
      Lctns_ViewImages,
      DeleteLocationDetails,
    },
  };
}

function addLinkText(locations: number, cards: number): string {
  if (locations === 0) return '+ Add a Business Address';
  return cards > 0 ? '+ Add another Listing/Location' : 'Add Additional Locations/Businesses';
}

function capitalizeFirstLetter(text: string): string {
  return text.charAt(0).toUpperCase() + text.slice(1);
}

function locationCard(location: UserLocationRow, ownerName: string): Markup {
  const { LID, CN, TTL, LA, LM, LCNJ } = location;
  const action = (name: CardTap, icon: string, label: string) =>
    rowAction(icon, label, tap(name, numberOf(LID)));
  return html`<article class="card">
    <dl class="business-location">
      <dt>Name</dt><dd>${ownerName}</dd>
      <dt>Business Name</dt><dd>${trimmed(CN)}</dd>
      <dt>Title/Designation</dt><dd>${trimmed(TTL)}</dd>
      <dt>Address</dt><dd class="multiline">${[trimmed(LA), placeWithPincode(location)].join('\n').trim()}</dd>
      <dt>Landmark</dt><dd>${trimmed(LM)}</dd>
      <dt>Contact Number(s)</dt><dd>${callLinks(recordsIn(LCNJ).map((entry) => entry.LCNJ))}</dd>
    </dl>
    <div class="card-foot">
      ${action('EP_ManageLocationImages', 'picture', 'Add Pictures')}
      ${action('EditLocationData', 'edit', 'Edit')}
      ${action('DeleteLocationDetails', 'trash', 'Remove')}
    </div>
  </article>`;
}

async function refuseLastRemoval(): Promise<void> {
  const message = m_arrEdtPrfleMsgs.msgDeleteSingleRecord;
  if (isApp()) await KoviraConfirm({ message, title: 'Alert', proceed: 'Ok' });
  else ZNAlert(message);
}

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

function removeLocation(nLAutoID: number): Promise<boolean> {
  const request = { ...NO_FORM, nAction: LocationAction.remove, nLAutoID };
  return confirmAndSave(ManageUserLocationsNew, request, {
    question: m_arrLocationsMsgs.msgCnfrmLctnDlte,
    doneText: m_arrLocationsMsgs.msgDlteSucc,
    failText: m_arrLocationsMsgs.msgFailUpd,
    overlay: true,
  });
}
