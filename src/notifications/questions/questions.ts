/** Questions to professionals: the listing, and the three views that open from it. */
import '../../screens/MRequestForService.css';
import type { ReceivedQuestionRow } from '../../api/questions.ts';
import { isConfirmed, OpenModalPopUp, showText } from '../../core/dialogs.ts';
import { show } from '../../core/markup.ts';
import { m_arrRFSMsgs } from '../../core/messages/notifications.ts';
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
  const panes = new Panes<keyof typeof TITLES>(view, ['listing', 'ask', 'respond', 'responses']);
  const listing = questionListing(view);
  const actions = rowActions(listing);
  /** Whether the user is here to respond, and so returns to "For You" after a response. */
  let isResponding = isProfessional() && comeFrom === 'header';
  let hasUnsavedQuestion = () => false;
  view.find('#RFStab1').hidden = !isProfessional();

  function showTitle(): void {
    view.find('#divRFSTitle').textContent = TITLES[panes.current];
  }

  function showListing(): void {
    panes.returnTo('listing');
    showTitle();
  }

  /** What a form's save does to the listing. */
  function saveFor(tab: Tab) {
    return {
      sending: listing.expire,
      saved(): Promise<void> {
        panes.show('listing');
        showTitle();
        return listing.reload(tab);
      },
    };
  }

  function OpenNewRequest(): void {
    ManageScreenNavigations(view.page, 'AskAQstn');
    const form = panes.load('ask', askMarkup, (pane) => askForm(pane, panes.signal, saveFor('FromYou')));
    hasUnsavedQuestion = form.hasContent;
    showTitle();
  }

  async function OpenResponseScreen(row: ReceivedQuestionRow): Promise<void> {
    if (hasResponded(row)) return showText('Response', row.RRT);
    panes.load('respond', respondMarkup, (pane) =>
      respondForm(pane, row, saveFor(isResponding ? 'ForYou' : 'FromYou')),
    );
    showTitle();
  }

  async function DeleteRequestInfo(row: ReceivedQuestionRow): Promise<void> {
    if (await actions.DeleteRequestInfo(row)) isResponding = true;
  }

  async function RFS_GetDetailedResponse(id: number): Promise<void> {
    const cards = await loadResponses(id, panes.signal);
    if (!cards) return;
    show(view.find('#divRSRespnsesInfo'), cards);
    panes.show('responses');
    showTitle();
  }

  function mayLeave(): boolean | Promise<boolean> {
    return panes.current !== 'ask' || !hasUnsavedQuestion() || isConfirmed(m_arrRFSMsgs.msgCnfmBckToPrevPage);
  }

  async function back(): Promise<void> {
    const left = panes.current;
    if (left === 'listing') return goBack();
    if (!(await mayLeave())) return;
    showListing();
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
    mayLeave,
    signal: () => panes.signal,
  };
}
