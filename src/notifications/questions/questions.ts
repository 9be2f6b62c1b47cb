/** Questions to professionals: the listing, and the three views that open from it. */
import '../../screens/MRequestForService.css';
import type { ReceivedQuestionRow } from '../../api/questions.ts';
import { OpenModalPopUp, showText } from '../../core/dialogs.ts';
import { isProfessional } from '../../core/user.ts';
import askMarkup from '../../screens/MAskQuestion.htm?raw';
import markup from '../../screens/MRequestForService.htm?raw';
import respondMarkup from '../../screens/MRespondToQuestion.htm?raw';
import { goBack } from '../../shell/navigation.ts';
import { Panes } from '../../shell/panes.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { askForm } from './askForm.ts';
import { questionListing, type Tab } from './listing.ts';
import { respondForm } from './respondForm.ts';
import { loadResponses } from './responses.ts';
import { rowActions } from './rowActions.ts';
import { hasResponded } from './rows.ts';

/**
 * The listing is the base pane, and the other three views are laid over it. Taps on its rows reach
 * the handlers here, which open a view; a form's save comes back through saveFor, which ends on
 * the listing with a freshly loaded tab. `isResponding` is shared by these steps and decides
 * between "For You" and another tab.
 */
const TITLES = {
  listing: 'Questions',
  ask: 'Ask a question',
  respond: 'Respond to Question',
  responses: 'Responses Received',
};

interface Args {
  /** From a header's icon, a professional starts on "For You"; everybody else starts on "All Questions". */
  comeFrom: 'menu' | 'header';
}

export const questions: Screen<Args> = { markup, open };

function open(view: View, { comeFrom }: Args): Behaviour<Args> {
  const panes = new Panes(view, ['listing', 'ask', 'respond', 'responses'], TITLES);
  const listing = questionListing(view);
  const actions = rowActions(listing);
  /** Whether the user is here to respond, and so returns to "For You" after a response. */
  let isResponding = isProfessional() && comeFrom === 'header';
  view.find('#RFStab1').hidden = !isProfessional();

  /** What a form's save does to the listing. */
  function saveFor(tab: Tab) {
    // What expires is the list visible under the form, which need not be `tab`: a question asked
    // from "All Questions" expires that list, and then "From You" is shown and loaded.
    return {
      sending: listing.expire,
      saved(): Promise<void> {
        panes.show('listing');
        return listing.reload(tab);
      },
    };
  }

  function OpenNewRequest(): void {
    ManageScreenNavigations(view.page, 'AskAQstn');
    panes.cover('ask', askMarkup, (pane) => askForm(pane, saveFor('FromYou')));
  }

  // A row that already has a response opens no form; its text is shown in a dialog.
  async function OpenResponseScreen(row: ReceivedQuestionRow): Promise<void> {
    if (hasResponded(row)) return showText('Response', row.RRT);
    panes.cover('respond', respondMarkup, (pane) =>
      respondForm(pane, row, saveFor(isResponding ? 'ForYou' : 'FromYou')),
    );
  }

  // It stands after the spread actions in the taps, so it replaces the one of the same name and
  // calls it. After a deletion, later responses return to "For You".
  async function DeleteRequestInfo(row: ReceivedQuestionRow): Promise<void> {
    if (await actions.DeleteRequestInfo(row)) isResponding = true;
  }

  // The cards are loaded before the pane opens, so without a result the user stays on the listing.
  async function RFS_GetDetailedResponse(id: number): Promise<void> {
    const cards = await loadResponses(id, panes.signal);
    if (cards) panes.cover('responses', cards.text, () => ({}));
  }

  // The pane being left is noted first, because panes.back changes the current one. If that yields
  // false, the whole screen is left; if another view than the listing is current afterwards,
  // nothing is loaded.
  async function back(): Promise<void> {
    const left = panes.current;
    if (!(await panes.back())) return goBack();
    if (panes.current !== 'listing') return;
    // Leaving the ask form with "For You" underneath leads to "From You", which is loaded as a
    // newly shown tab. In other cases the tab stays, and its list loads only if a save has expired
    // it.
    await listing.open(left === 'ask' && listing.tab === 'ForYou' ? 'FromYou' : listing.tab);
  }

  return {
    start: () => listing.open(isResponding ? 'ForYou' : 'AllQustns'),
    taps: {
      ...actions,
      openTab: listing.open,
      OpenModalPopUp,
      OpenNewRequest,
      OpenResponseScreen,
      DeleteRequestInfo,
      RFS_GetDetailedResponse,
    },
    back,
    mayLeave: panes.mayLeave,
  };
}
