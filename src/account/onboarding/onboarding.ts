/** Asks for what the app needs of every user: a name and a home location. */
import '../../screens/MUserValidation.css';
import { whileDisabled } from '../../core/busy.ts';
import { OpenModalPopUp } from '../../core/dialogs.ts';
import { checkFilled } from '../../core/forms.ts';
import { canCloseApp } from '../../core/leaving.ts';
import { m_arrUVPMsgs } from '../../core/messages/account.ts';
import { perform } from '../../core/operations.ts';
import { latest } from '../../core/signals.ts';
import { stored } from '../../core/store.ts';
import { isProfessional } from '../../core/user.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import { choosePlace, type Way } from '../../places/places.ts';
import markup from '../../screens/MUserValidation.htm?raw';
import { HOME } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import { showpage } from '../../shell/screens.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { InsertUserNameAndAddress } from '../addressSaves.ts';
import { CancelUserValidation } from '../exit.ts';
import { fetchUserRecord } from '../user/record.ts';

/**
 * Takes the user through two panes, first the name and then the place, and saves both together
 * once a place is found. Nothing is sent after the first pane: the name waits in its box until
 * UV_GPSCallFromLocation uses it. After the save, letIn fetches the record anew and picks the next
 * screen by it.
 */
export const onboarding: Screen = { markup, open };

function open(view: View): Behaviour {
  const name = view.find<HTMLInputElement>('#txtUVUserName');
  const panes = new Panes(view, ['name', 'location']);
  const nextSignal = latest(view);
  // The buttons that close the app are hidden where it can't be closed.
  for (const button of view.findAll('[data-tap="CancelUserValidation"]')) button.hidden = !canCloseApp();
  bindTypingRules(view.root, { txtUVUserName: { ...typing.name, longest: 50, error: 'lblUVNameMandDiv' } });

  function showStep(step: 1 | 2): void {
    // Ends a search for a place that is still running, so that going back to the name doesn't save
    // a late result.
    nextSignal();
    view.find('#divUVPTitle').textContent =
      step === 1 ? m_arrUVPMsgs.msgUVStep1of2 : m_arrUVPMsgs.msgUVStep2of2;
    panes.show(step === 1 ? 'name' : 'location');
    view.find('.bar .back').hidden = step === 1;
    if (step === 1) name.focus();
  }

  function UVP_NvgteToNextScreen(): void {
    if (checkFilled(name, m_arrUVPMsgs.msgEnterName)) showStep(2);
    else name.value = '';
  }

  /** Finds the place and saves it with the name. The first tap also offers the map, in case no position comes. */
  async function UV_GPSCallFromLocation(way: Way): Promise<void> {
    // Only the tapped button is disabled, so the map can still be picked while the position is
    // being looked up.
    const button = view.find<HTMLButtonElement>(way === 'map' ? '#btnUVPPick' : '#btnUVPAllow');
    // Each tap takes a new signal, which ends the search of the tap before.
    const signal = nextSignal();
    view.find('#btnUVPPick').hidden = false;
    await whileDisabled(button, async () => {
      const place = await choosePlace(way, 'onboarding', signal);
      // The user gets in only if a place was found and the save succeeded; otherwise this pane
      // stays, with its buttons ready for another try.
      if (place && (await InsertUserNameAndAddress(name.value, place))) await letIn();
    });
  }

  return {
    start() {
      name.value = stored.read('UName') ?? '';
      showStep(1);
    },
    taps: { UVP_NvgteToNextScreen, UV_GPSCallFromLocation, CancelUserValidation },
    back: () => (panes.current === 'location' ? showStep(1) : CancelUserValidation()),
  };
}

/**
 * The fetch comes first because the choice below depends on whether the record is a
 * professional's. Professionals are handed to another operation; others get the home hub, and the
 * popup opens only once that is shown.
 */
async function letIn(): Promise<void> {
  await fetchUserRecord({ slow: true });
  if (isProfessional()) return perform('ValidateProfUserDetailsPage');
  await showpage(HOME);
  OpenModalPopUp('SuccessModal');
}
