/** Edit Profile: loads the user's record, ties the parts of the screen together, and decides how it is left. */
import '../../screens/MEditProfile.css';
import { SendGiftVoucherToProfessional } from '../../api/profile.ts';
import { whileDisabled } from '../../core/busy.ts';
import { Answer, KoviraConfirm } from '../../core/dialogs.ts';
import { advanceOnEnter } from '../../core/forms.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { callServer } from '../../core/server.ts';
import { isProfessional } from '../../core/user.ts';
import { askHowToLocate } from '../../places/header.ts';
import type { Way } from '../../places/places.ts';
import markup from '../../screens/MEditProfile.htm?raw';
import { goBack, SEARCH_HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { bodyRoute, showpage } from '../../shell/screens.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { type FetchedRecord, fetchUserRecord } from '../user/record.ts';
import { PopulateUserDetails, type ProfileForm } from './form.ts';
import { businessLocations } from './locations.ts';
import { numberChange } from './numberChange.ts';
import { bindProfilePicture } from './picture.ts';
import { saveProfile } from './save.ts';

/** Registration mode presents the form as the last step of joining. */
type Mode = { fromRegistration: true } | undefined;

export const editProfile: Screen<Mode> = { markup, open };

function open(view: View, mode: Mode): Behaviour {
  const panes = new Panes(view, ['loading', 'form', 'pictures']);
  const title = view.find('#divEPTitle');
  const saveButton = view.find<HTMLButtonElement>('#btnSave');
  const picture = bindProfilePicture(view);
  const locations = businessLocations(view, showPicturesView);
  let form: ProfileForm | undefined;
  /** The voucher of those who have just joined. It is asked for once: after the save, or on leaving without one. */
  let isVoucherDue = mode !== undefined;

  const fields = view.find('#divEdtPrfleId');
  fields.addEventListener('keydown', advanceOnEnter);
  // Saving leaves the screen, so only the button does it, not Enter in the last field.
  fields.addEventListener('keydown', (event) => {
    if (event.key === 'Enter' && event.target instanceof HTMLInputElement) event.preventDefault();
  });
  if (mode?.fromRegistration) showRegistrationMode(view);

  /** The form stays hidden until the record is there: an empty one could be saved over the real profile. */
  const profile = new ServerContent(view.find('#divEPRecord'), view, {
    load: (signal) => fetchUserRecord({ signal }),
    shown: PopulateForm,
    failText: 'Your profile could not be loaded.',
  });

  function PopulateForm(record: FetchedRecord): void {
    const { user, address } = record;
    form = PopulateUserDetails(view, record);
    picture.reset({ ID: 0, IP: user.UIP, IC: user.IC });
    panes.show('form');
    if (form.wasProfessional) view.find('.bar .back').hidden = false;
    // A plain user sees them as soon as a profession is typed.
    locations.start(address?.ULI ?? 0, user.N);
  }

  function showPicturesView(): void {
    panes.show('pictures');
    title.textContent = 'Add Pictures';
    title.focus();
  }

  /** True when the screen may be left: the profile is saved, or the user has dropped the changes. */
  async function saveChanges(form: ProfileForm): Promise<boolean> {
    if (!form.isComplete()) return false;
    const answer = form.endsProfession()
      ? await ask(m_arrEdtPrfleMsgs.msgCnfmProftoUserMsg, true)
      : Answer.Proceed;
    if (answer === Answer.Dismissed) return false;
    if (answer === Answer.Proceed) {
      if (!(await whileDisabled(saveButton, () => saveProfile(form.request())))) return false;
      askForVoucher();
    }
    form.changes.markSaved();
    return true;
  }

  async function mayLeave(): Promise<boolean> {
    if (!form?.changes.hasChanged()) return true;
    const answer = await ask(m_arrEdtPrfleMsgs.msgCnfmMsg);
    if (answer === Answer.Proceed) return saveChanges(form);
    if (answer === Answer.Cancel) form.changes.markSaved();
    return answer === Answer.Cancel;
  }

  function askForVoucher(): void {
    if (isVoucherDue) callServer(SendGiftVoucherToProfessional, {}, { failText: null });
    isVoucherDue = false;
  }

  async function leave(): Promise<void> {
    askForVoucher();
    if (!view.signal.aborted) await NavigateFromEditProfileScreen();
  }

  async function EP_BackNavigation(): Promise<void> {
    if (panes.current === 'pictures') {
      title.textContent = 'Profile';
      panes.returnTo('form');
    } else if (await mayLeave()) await leave();
  }

  return {
    start: profile.open,
    taps: {
      ...numberChange(view),
      ...locations.taps,
      OpenMapForEditProfile: (way: Way) => form?.where.choose(way),
      async OpenEPLocationInfoPopup() {
        const way = await askHowToLocate();
        if (way) await form?.where.choose(way);
      },
      async UpdateUserDetails21() {
        if (form && (await saveChanges(form))) await leave();
      },
    },
    back: EP_BackNavigation,
    mayLeave,
  };
}

function showRegistrationMode(view: View): void {
  const banner = view.find('#verifiedAlert');
  banner.hidden = false;
  banner.addEventListener('animationend', () => banner.remove());
  view.find('#divProgressbar').hidden = false;
  view.find('.bar .back').hidden = true;
  view.find('#btnSave').textContent = 'Finish';
}

function ask(message: string, deletes = false): Promise<Answer> {
  const labels = { title: 'Confirm', proceed: 'Yes', cancel: 'No' };
  return KoviraConfirm({ message, ...labels, cancelDiscards: true, deletes });
}

/** Returns to the opener, unless that is the dashboard of what the user no longer is. */
function NavigateFromEditProfileScreen(): Promise<void> {
  const opener = bodyRoute()?.from?.page;
  if (opener === 'MProLanding.htm' && !isProfessional()) return showpage(SEARCH_HOME);
  if (opener === 'MUserLanding.htm' && isProfessional()) return showpage('MProLanding.htm');
  return goBack();
}
