/** After a plain user's sign-in: go on as an individual, or list a business in four steps. */
import '../../screens/MUTOP.css';
import type { ListingRequest } from '../../api/account.ts';
import { whileDisabled } from '../../core/busy.ts';
import { OpenModalPopUp } from '../../core/dialogs.ts';
import { advanceOnEnter } from '../../core/forms.ts';
import { show } from '../../core/markup.ts';
import { m_arrUTOPMsgs } from '../../core/messages/account.ts';
import { latest } from '../../core/signals.ts';
import { stored } from '../../core/store.ts';
import { bindPictureField } from '../../device/pictures/field.ts';
import markup from '../../screens/MUTOP.htm?raw';
import { HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { CancelUserValidation } from '../exit.ts';
import { loadUser } from '../user/record.ts';
import { businessDetails } from './details.ts';
import { askToDiscard, discard } from './discard.ts';
import { businessPlace } from './place.ts';
import { listingReview } from './review.ts';
import { letProfessionalIn, saveListing } from './save.ts';

/**
 * Leads from the choice between individual and business through the four steps of a listing. The
 * table of steps says what each one prefills, requires and goes back to, and showStep is the one
 * way to move between them. Details and place keep their own entries; the review step merges both
 * into one request, which is previewed and then saved unchanged. An individual skips all this and
 * goes straight to the home hub or the onboarding.
 */
export const listing: Screen = { markup, open };

type StepName = 'userType' | 'profession' | 'business' | 'location' | 'review';

interface Step {
  title: string;
  /** Fills in what earlier steps and the app know already. */
  enter?(): void;
  /** Whether the next step may follow. If not, the user was told why. */
  isComplete?(): boolean;
  /** Where back leads. */
  back: StepName | (() => Promise<void>);
}

function open(view: View): Behaviour {
  const details = businessDetails(view);
  const place = businessPlace(view);
  const picture = bindPictureField(view.find('#UTOPImgProfile'), 'listing', view.signal);
  const confirm = view.find<HTMLButtonElement>('#btnUTPConfirm');
  const nextSignal = latest(view);
  // Set on entering the review, and the only thing that the save sends. Without it, the confirm
  // button does nothing.
  let request: ListingRequest | undefined;

  // The order of the keys matters, since showStep derives the progress from it.
  const steps: Record<StepName, Step> = {
    userType: { title: m_arrUTOPMsgs.FreePrfsnlLstng, back: CancelUserValidation },
    profession: { title: m_arrUTOPMsgs.msgStep1of4, isComplete: details.isComplete, back: askToDiscard },
    business: { title: m_arrUTOPMsgs.msgStep2of4, enter: details.suggestTitle, back: 'profession' },
    location: {
      title: m_arrUTOPMsgs.msgStep3of4,
      enter: place.suggest,
      isComplete: place.isComplete,
      back: 'business',
    },
    review: { title: m_arrUTOPMsgs.msgStep4of4, enter: ShowEnteredProfessionalInfo, back: 'location' },
  };
  const panes = new Panes<StepName>(view, ['userType', 'profession', 'business', 'location', 'review']);

  function showStep(name: StepName): void {
    // Moving on aborts what the left step still waits for: the loading of the user or the search
    // for a place. Both calls must come before enter, because the location step starts a new
    // search there, which they would abort.
    nextSignal();
    place.stopChoosing();
    panes.show(name);
    const title = view.find('#DivUTOPTitle');
    title.textContent = steps[name].title;
    const progress = view.find<HTMLProgressElement>('progress');
    // The index equals the step's number: userType is 0 and has its bar hidden, profession is 1
    // and review is 4.
    progress.value = Object.keys(steps).indexOf(name);
    progress.hidden = name === 'userType';
    title.focus();
    steps[name].enter?.();
  }

  function UTOP_NvgteToNextScreen(next: StepName): void {
    // Steps without a check of their own, such as business, let the user pass.
    if (steps[panes.current].isComplete?.() ?? true) showStep(next);
  }

  // Runs at each visit of the review, so changes made after going back are in the new request. The
  // location step's check has made sure of a place by then.
  function ShowEnteredProfessionalInfo(): void {
    const where = place.request();
    if (!where) return;
    request = {
      ...details.request(),
      ...where,
      Mobile: stored.read('REGMOB') ?? '',
      Email: '',
      SelfDesc: '',
      UpdateFlag: 0,
      LAutoID: 0,
    };
    show(view.find('#divUTPReview'), listingReview(request));
  }

  /** The button stays disabled until the save fails or the screen is left, so a double tap saves once. */
  async function ManageNewUTOPDetails(): Promise<void> {
    await whileDisabled(confirm, async () => {
      // A failed save ends here and leaves the review open. What follows runs while the button is
      // still disabled, up to the end of letProfessionalIn.
      if (!request || !(await saveListing(request))) return;
      place.keep();
      await letProfessionalIn(picture.chosen?.file, place.chosen());
    });
  }

  /** An individual whose name or place is missing is asked for them first. */
  async function NavigateUTPToHomePage(): Promise<void> {
    const button = view.find<HTMLButtonElement>('#btnUTPIndividual');
    // Taking a new signal ends an earlier load, and showStep ends this one if the user starts a
    // listing meanwhile.
    const options = { signal: nextSignal(), slow: true, tellsFailure: true };
    const record = await whileDisabled(button, () => loadUser(options));
    // Without a record nothing opens, and the user can tap again.
    if (record) await showpage(record.user.N && record.address ? HOME : 'MUserValidation.htm');
  }

  function back(): unknown {
    // A step name stays in the wizard; a function leaves it or asks first.
    const to = steps[panes.current].back;
    return typeof to === 'string' ? showStep(to) : to();
  }

  view.find('.screen').addEventListener('keydown', advanceOnEnter);

  return {
    start() {
      // The first pane is shown before the details load, so it doesn't wait for the professions.
      showStep('userType');
      return details.start();
    },
    taps: {
      UTOP_NvgteToNextScreen,
      CancelButtonNav: () => (details.isStarted() ? askToDiscard() : discard()),
      NavigateUTPToHomePage,
      cmn_GPSCallFromLocation: place.choose,
      ManageNewUTOPDetails,
      OpenModalPopUp,
    },
    back,
  };
}
