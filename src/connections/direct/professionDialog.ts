/** The dialog in which the user gives a contact's professions and place, and saves. */
import { type ContactWithoutProRow, InsertSelfProdessionalsDataNew } from '../../api/directConnects.ts';
import { CloseModalPopUp, OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { clearField } from '../../core/forms.ts';
import { m_arrMPMsgs } from '../../core/messages/discovery.ts';
import { save } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { isApp } from '../../core/state.ts';
import { joined } from '../../core/text.ts';
import { bindKeywordBox } from '../../device/keywords/box.ts';
import { choosePlace, type Place, requestLocationAccess, type Way } from '../../places/places.ts';
import type { View } from '../../shell/view.ts';

/**
 * Serves all contacts of a view with one dialog that is emptied for each of them.
 * `OpenSpecializationsPopup` sets the contact and a fresh `opening` signal, `OpenMapForAddProfs`
 * fills in the place under that signal, and `AddSelectedProfessionals` sends contact, picks and
 * place together. The dialog has to be opened first: without a contact, the save returns at once.
 */
const DIALOG = 'MyPreferredProfessionalModal';

/** `saving` runs before each save, since nobody may ever know whether it succeeded. */
export function professionDialog(
  view: View,
  saving: () => void,
  saved: (contact: ContactWithoutProRow) => Promise<void>,
) {
  const input = view.find<HTMLInputElement>('#txtCntProfessions');
  const { picks, requirePick } = bindKeywordBox(view, {
    input: input.id,
    chips: 'divCntMultSpecializations',
    error: 'lblCntProfessions',
    freeText: false,
    message: m_arrMPMsgs.MsgNoPrfsnlType,
  });
  /** A position that arrives late must not be given to the next contact. */
  const nextOpening = latest(view);
  let opening = nextOpening();
  let contact: ContactWithoutProRow | undefined;
  let place: Place | undefined;

  // The map closes the dialog only for a while, and hides the screen.
  view.find(`#${DIALOG}`).addEventListener('close', () => view.root.closest('[hidden]') || nextOpening());

  function OpenSpecializationsPopup(chosen: ContactWithoutProRow): void {
    opening = nextOpening();
    contact = chosen;
    view.find('#divNameandMobile').textContent = `${chosen.N} - ${chosen.M}`;
    picks.keywords = [];
    clearField(input);
    // Otherwise the place chosen for the contact before would be saved with this one.
    showPlace(undefined);
    OpenModalPopUp(DIALOG);
    if (isApp()) requestLocationAccess(opening);
  }

  // Sets the stored place and its label together, so that the two can't drift apart.
  function showPlace(chosen: Place | undefined): void {
    place = chosen;
    view.find('#lblCFPPlace').textContent = chosen ? joined(chosen.area, chosen.city, chosen.state) : '';
  }

  async function OpenMapForAddProfs(how: Way): Promise<void> {
    // The current place is handed over as well. If nothing is chosen, it stays as it was.
    const chosen = await choosePlace(how, 'professionalConnect', opening, place);
    if (chosen) showPlace(chosen);
  }

  async function AddSelectedProfessionals(): Promise<void> {
    // Another contact may be opened while the save is running; `saved` must still get the one that
    // was sent.
    const adding = contact;
    clearField(input);
    if (!adding || !requirePick()) return;
    saving();
    // `Mobile` goes out as a number: "0123" becomes 123, and text that isn't a number, such as
    // "12-34", becomes 0.
    const reply = await save(
      InsertSelfProdessionalsDataNew,
      {
        ProType: 0,
        Keywords: picks.text,
        ProfUserId: adding.I,
        Mobile: Number(adding.M) || 0,
        ProfUserName: adding.N,
        ...placeFields(place),
      },
      { failText: m_arrMPMsgs.MsgFailedToSave },
    );
    if (!reply) return;
    ZNAlert(m_arrMPMsgs.MsgSuccessSave);
    await saved(adding);
  }

  return {
    close: () => CloseModalPopUp(DIALOG),
    taps: { OpenSpecializationsPopup, OpenMapForAddProfs, AddSelectedProfessionals },
  };
}

/** A position is only sent with a place that has a name. */
function placeFields(place: Place | undefined) {
  const { area: Area = '', city: City = '', state: State = '', street: Address = '' } = place ?? {};
  // With coordinates but four empty texts, `named` is undefined and both positions go out as empty
  // text. With a city, a latitude of 0 is still sent as "0", because `??` replaces only null and
  // undefined.
  const named = Area || City || State || Address ? place : undefined;
  const [Latitude, Longitude] = [String(named?.latitude ?? ''), String(named?.longitude ?? '')];
  return { Area, City, State, Address, Latitude, Longitude };
}
