/** The form for a further business location, opened over Edit Profile. */
import '../../screens/MLocations.css';
import { LocationAction, ManageUserLocationsNew, type UserLocationSaveRequest } from '../../api/locations.ts';
import type { UserLocationRow } from '../../api/places.ts';
import { whileDisabled } from '../../core/busy.ts';
import { isConfirmed, ZNAlert } from '../../core/dialogs.ts';
import { fillFields, trackChanges } from '../../core/forms.ts';
import { m_arrLocationsMsgs } from '../../core/messages/account.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { save } from '../../core/server.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import markup from '../../screens/MLocations.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { placeSummary } from '../geocoding/address.ts';
import type { Way } from '../places.ts';
import { GetAllStatesMaster } from './areaLists.ts';
import { bindPlaceField, checkContactNumbers, contactNumbersRule, readPlace } from './fields.ts';

/** Opened without a location, it adds one. The result is the location as it was saved. */
export const locationEditor: Screen<UserLocationRow | undefined, UserLocationRow> = { markup, open };

/**
 * Fills the form from the row, binds the place field, and only then starts tracking changes. The
 * functions below share `where`, which holds the place; the text boxes are read when `request`
 * runs.
 */
function open(view: View<UserLocationRow>, location: UserLocationRow | undefined): Behaviour {
  const field = (id: string) => view.find<HTMLInputElement>(`#${id}`);
  const saveButton = view.find<HTMLButtonElement>('#btnAddLocation');
  const { CN, LCN, TTL, LA, LM, A, LC, LS, PIN, LAT, LON } = location ?? {};
  fillFields(view.root, {
    txtClncOrCmpnyName: CN,
    txtContactNos: LCN,
    txtLctnTitle: TTL,
    txtAddress: LA,
    txtLandmark: LM,
  });
  bindTypingRules(view.root, {
    txtClncOrCmpnyName: { ...typing.business, longest: 75 },
    txtContactNos: { ...contactNumbersRule, error: 'lblLocCNosMandDiv' },
    txtLctnTitle: { ...typing.title, longest: 75 },
    txtAddress: { longest: 1000 },
    txtLandmark: { ...typing.landmark, longest: 100 },
  });
  const where = bindPlaceField(view, {
    asker: 'businessAddress',
    saved: readPlace({ area: A, city: LC, state: LS, pincode: PIN, latitude: LAT, longitude: LON }),
    street: view.find('#txtAddress'),
    button: view.find('#lnkGetLocation'),
    // First runs inside `bindPlaceField`, before `where` has a value, so it must work from its
    // argument alone: reading `where` here would throw. Later calls come from `choose`.
    draw(place) {
      fillFields(view.root, { txtState: place.state, txtCity: place.city, txtArea: place.area });
      view.find('#spnStateCityArea').textContent = placeSummary(place);
    },
  });
  // Has to follow the filling above, so that saved values are not taken for the user's changes.
  // The place is passed too, because `draw` puts its coordinates in no box.
  const changes = trackChanges(view.root, () => where.place);
  if (location) showForm();

  function showForm(): void {
    for (const part of view.findAll('.moreInfo')) part.hidden = false;
  }

  // The further fields appear before the choice, so they stay open even when it is cancelled.
  // `choose` updates and redraws the place itself, so its result isn't needed.
  async function cmn_GPSCallFromLocation(way: Way): Promise<void> {
    showForm();
    await where.choose(way);
  }

  // The contact numbers come first; a missing place is reported only once they pass. Where the
  // phone has a fixed place, `require` passes even without all three names.
  function ValidateUserLocationDetails(): boolean {
    const { area, city, state } = where.place;
    return checkContactNumbers(field('txtContactNos')) && where.require(Boolean(area && city && state));
  }

  /** An update leaves a place from the position or the map alone, unless another was chosen. */
  function GetAreaUpdateFlag(): 0 | 1 {
    // With `CLF` 1 and no new choice this gives 0; a choice, or any other `CLF`, gives 1. A new
    // location gives 0.
    return location && (where.way || location.CLF !== 1) ? 1 : 0;
  }

  function request(): UserLocationSaveRequest {
    const { area, city, state, pincode, latitude, longitude } = where.place;
    // Unknown coordinates are 0 in the place and go out as empty texts. A new location has no id
    // yet and sends 0.
    return {
      nAction: location ? LocationAction.update : LocationAction.add,
      nLAutoID: location?.LID ?? 0,
      strLAddress: field('txtAddress').value.trim(),
      strLCity: city,
      strLArea: area,
      strLCompanyName: field('txtClncOrCmpnyName').value.trim(),
      strLLandMark: field('txtLandmark').value.trim(),
      nStrLatitude: latitude || '',
      nStrLongitude: longitude || '',
      strState: state,
      strContactNumbers: field('txtContactNos').value.trim(),
      nCoordinates: where.way ? 1 : 0,
      nUptFlag: GetAreaUpdateFlag(),
      Title: field('txtLctnTitle').value,
      PinCode: pincode,
    };
  }

  async function UpdateUserLocationDetails(): Promise<void> {
    if (!ValidateUserLocationDetails()) return;
    const failText = m_arrLocationsMsgs.msgFailUpd;
    // Built once, before the wait, so that the row handed back below matches what was sent even if
    // the form is edited meanwhile.
    const sent = request();
    const reply = await whileDisabled(saveButton, () => save(ManageUserLocationsNew, sent, { failText }));
    if (!reply) return;
    ZNAlert(location ? m_arrLocationsMsgs.msgUpdSucc : m_arrLocationsMsgs.msgSaveSucc);
    // The id comes from the reply, since a new location has none before. `LI` is not edited here,
    // so the old one is carried over.
    view.close({ ...rowOf(sent), LID: reply.location, LI: location?.LI ?? [] });
  }

  return {
    start() {
      const boxes = { state: field('txtState'), city: field('txtCity'), area: field('txtArea') };
      return location && GetAllStatesMaster(boxes, view.signal);
    },
    taps: { cmn_GPSCallFromLocation, UpdateUserLocationDetails },
    mayLeave: () => !changes.hasChanged() || isConfirmed(m_arrMsgs.msgCnfmBckToPrevPage),
  };
}

/** The saved fields as the server's list will give them. */
function rowOf(saved: UserLocationSaveRequest): Omit<UserLocationRow, 'LID' | 'LI'> {
  // A new location also has `nUptFlag` 0, so the action is tested as well: an update with flag 0
  // gives `CLF` 1 although `nCoordinates` is 0, while an added location takes `nCoordinates`.
  // Contact numbers '111,222' become two `LCNJ` entries, '111' and '222'.
  return {
    CN: saved.strLCompanyName,
    TTL: saved.Title,
    LA: saved.strLAddress,
    LM: saved.strLLandMark,
    A: saved.strLArea,
    LC: saved.strLCity,
    LS: saved.strState,
    PIN: saved.PinCode,
    LCN: saved.strContactNumbers,
    LCNJ: saved.strContactNumbers.split(',').map((LCNJ) => ({ LCNJ })),
    // An update that keeps the place is sent only for one from the position or the map.
    CLF: saved.nAction === LocationAction.update && !saved.nUptFlag ? 1 : saved.nCoordinates,
    LAT: String(saved.nStrLatitude),
    LON: String(saved.nStrLongitude),
  };
}
