/** The short way to become a professional: keywords, a place, and the business's details. */
import '../../screens/MUserToProf.css';
import { Profession } from '../../api/places.ts';
import { UpdateUserToProfession } from '../../api/profile.ts';
import { whileDisabled, whileHeld } from '../../core/busy.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { advanceOnEnter, checkFilled, fillFields } from '../../core/forms.ts';
import { m_arrUserToProfMsgs as messages } from '../../core/messages/account.ts';
import { save } from '../../core/server.ts';
import { core, Env } from '../../core/state.ts';
import { bindKeywordBox } from '../../device/keywords/box.ts';
import { bindTypingRules } from '../../device/typingRules.ts';
import { bindPlaceField, checkContactNumbers, contactNumbersRule } from '../../places/locations/fields.ts';
import type { Way } from '../../places/places.ts';
import markup from '../../screens/MUserToProf.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { changeOwnRecord, loadUser } from '../user/record.ts';
import { askToDiscard } from './discard.ts';

/**
 * Runs a form of three panes that makes the user a professional. Each pane has to be satisfied
 * before the next one opens: a picked keyword leads to the location, a chosen place leads to the
 * business, and a complete business is saved. Keywords are held in picks, the place in where and
 * the rest in the input boxes, and send gathers them all at the end. A successful save updates the
 * user's own record before the next screen opens.
 */
export const shortListing: Screen = { markup, open };

const TITLES = {
  profession: messages.msgTitleUPProfession,
  location: messages.msgTitleUPLocation,
  business: messages.msgTitleUPBusiness,
};

function open(view: View): Behaviour {
  const field = (id: string) => view.find<HTMLInputElement>(`#${id}`);
  const panes = new Panes(view, ['profession', 'location', 'business']);
  const saveButton = view.find<HTMLButtonElement>('#btnUPSave');
  bindTypingRules(view.root, {
    txtUPProfessions: { longest: 75 },
    txtUPClncOrCmpnyName: { longest: 255 },
    txtUPContactNos: contactNumbersRule,
    txtUPAddress: { longest: 1000 },
    txtUPLandmark: { longest: 100 },
  });
  const { picks, addTyped, requirePick } = bindKeywordBox(view, {
    input: 'txtUPProfessions',
    chips: 'divUPMultSpecializations',
    error: 'lblUPProfessions',
    freeText: true,
    message: messages.msgAddProfsn,
  });
  const where = bindPlaceField(view, {
    asker: 'becomeProfessional',
    street: view.find('#txtUPAddress'),
    button: view.find('#btnUPPosition'),
    // This only displays the names; send takes them from where.place, not from these boxes.
    draw: ({ state, city, area }) =>
      fillFields(view.root, { txtUPState: state, txtUPCity: city, txtUPArea: area }),
  });
  // showStep doesn't run for the first pane, so its back button is hidden here.
  view.find('.bar .back').hidden = true;
  view.find('#divNextBtn').hidden = core.m_nEnv !== Env.Desktop;
  view.root.addEventListener('keydown', advanceOnEnter);

  function showStep(step: keyof typeof TITLES): void {
    panes.show(step);
    view.find('.bar .back').hidden = step === 'profession';
    const title = view.find('#DivUserToProfTitle');
    title.textContent = TITLES[step];
    title.focus();
  }

  function UserToProf_NvgteToNextScreen(): void {
    const keyword = field('txtUPProfessions');
    // A keyword that is typed but not yet added has to join the picks before requirePick judges
    // them.
    if (keyword.value.trim()) addTyped();
    if (requirePick()) showStep('location');
  }

  async function cmn_GPSCallFromLocation(way: Way): Promise<void> {
    // The pane is checked after the wait: a user who went back to the keywords meanwhile is not
    // pulled forward by a late place. Without a place, the location pane stays.
    if ((await where.choose(way)) && panes.current === 'location') showStep('business');
  }

  async function ManageProfUserDetails(): Promise<void> {
    const business = field('txtUPClncOrCmpnyName');
    const isComplete =
      checkFilled(business, messages.msgEntrcompany) && checkContactNumbers(field('txtUPContactNos'));
    // The button stays disabled until send has settled, so a second tap can't save twice.
    if (isComplete) await whileDisabled(saveButton, send);
  }

  async function send(): Promise<void> {
    const { area, city, state, latitude, longitude } = where.place;
    // The last pick with a PID other than 0 decides: PIDs 4, 7 and 0 give 7. If there is none, 0
    // is sent.
    const ProfessionType = picks.keywords.findLast(({ PID }) => PID)?.PID ?? 0;
    const reply = await save(
      UpdateUserToProfession,
      {
        ContactNo: field('txtUPContactNos').value.trim(),
        Address: field('txtUPAddress').value,
        State: state,
        Area: area,
        LandMark: field('txtUPLandmark').value,
        City: city,
        SpcltztnInfo: picks.text,
        ProfessionType,
        ClncOrCompanyName: field('txtUPClncOrCmpnyName').value.trim(),
        VLatitude: latitude,
        VLongitude: longitude,
        CurrentLocationFlag: 0,
      },
      { failText: messages.msgSaveFailed },
    );
    // After a failed save the screen stays with its entries, so the user can try again.
    if (!reply) return;
    ZNAlert(messages.msgSuccSaved);
    // The server was sent 0 for an unknown profession, but the own record gets Profession.other in
    // its place. This is done before the reload, and the next screen opens only after both.
    changeOwnRecord({ UT: ProfessionType || Profession.other });
    await whileHeld(loadUser);
    await showpage(SEARCH_HOME);
  }

  return {
    taps: { UserToProf_NvgteToNextScreen, cmn_GPSCallFromLocation, ManageProfUserDetails },
    back() {
      // The bar's button is hidden on this pane, so this answers calls of back that come another
      // way.
      if (panes.current === 'profession') return askToDiscard();
      showStep(panes.current === 'business' ? 'location' : 'profession');
    },
  };
}
