/** The classifieds screen: what it opens on, and where back leads from each of its panes. */
import '../screens/MQandR.css';
import { whole } from '../api/replies.ts';
import markup from '../screens/MQandR.htm?raw';
import { CLASSIFIEDS, ClearFooterBackNavValues, goBack, HOME, SEARCH_HOME } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { QR_GetAllQRListingInfo } from './browse/allPosts.ts';
import { openNotifiedPost } from './browse/detail.ts';
import { QR_GetSentQRListingInfo } from './browse/yourPosts.ts';
import { type Frame, openFrame, type Tab } from './frame.ts';
import { GetQorAdCategories } from './masters.ts';
import { QorAOpenCategoryScreen } from './post/chooser.ts';
import { LoadHtmlDivbasedOnCategory, QorAOpenNewRequest } from './post/form.ts';
import type { ClassifiedsEntry } from './state.ts';

export const classifiedsScreen: Screen<ClassifiedsEntry | undefined> = { markup, open };

/** Opens the post that a notice links to. */
export function OnPostClickInNtfScreen(post: number | string): Promise<void> {
  return showpage(CLASSIFIEDS, { on: 'post', id: whole.read(post) });
}

function open(view: View, entry: ClassifiedsEntry = { on: 'list' }): Behaviour<ClassifiedsEntry> {
  // Undefined means that no portal category came along, which is not the same as a category of 0:
  // the frame is told of a portal in the second case, but not in the first.
  const portalCategory = 'category' in entry ? entry.category : undefined;
  /** The first list of a visit is filtered by the portal's category. */
  let preset = entry.on === 'list' ? entry.category : undefined;
  /** The form that a portal opened returns there without a question. */
  let isPortalsForm = entry.on === 'form';
  const frame: Frame = openFrame(
    view,
    {
      list() {
        // `preset` is used up by the first list. When the user comes back to the list later in the
        // visit, it is called with 0 instead.
        QR_GetAllQRListingInfo(frame, preset ?? 0);
        preset = undefined;
      },
      yours() {
        // Once the user has moved on to their own posts, a form opened afterwards is no longer the
        // portal's, so `mayLeave` has to ask the panes again.
        isPortalsForm = false;
        QR_GetSentQRListingInfo(frame);
      },
      chooser: () => QorAOpenCategoryScreen(frame),
      form: (category) => QorAOpenNewRequest(frame, category),
      edit: (post) => LoadHtmlDivbasedOnCategory(frame, post),
      back,
    },
    portalCategory !== undefined,
  );
  const { go, panes } = frame;

  // Picks the first pane. A portal's form comes first and skips the loading of categories here; if
  // it sets no behaviour, the chooser opens instead. In the other cases the categories load in the
  // background, without overlay or failure text, while the pane opens.
  function AssignConCallBackForQR(): unknown {
    if (entry.on === 'form') {
      go.form(entry.category);
      // The server's categories may lack the portal's.
      return panes.behaviour ?? go.chooser();
    }
    GetQorAdCategories({ signal: view.signal, overlay: false, failText: null });
    if (entry.on === 'post') return openNotifiedPost(frame, entry.id);
    // Read and cleared before the post opens, so a tapped notice is followed once and the next
    // visit starts normally. An entry that names a post itself returns earlier and leaves this id
    // alone.
    const tapped = whole.read(shell.m_strNtfPostId);
    shell.m_strNtfPostId = '';
    return tapped ? openNotifiedPost(frame, tapped) : go[entry.on]();
  }

  // The list has nothing behind it, so back leaves the screen, as it does from a form that leads
  // to a portal. Elsewhere the pane goes first, and the list opens only if the pane gives a falsy
  // result.
  async function back(): Promise<unknown> {
    if (panes.current === 'list' || (panes.current === 'form' && frame.leadsToPortal)) return leave();
    return (await panes.back()) || go.list();
  }

  // The footer's values are cleared only when the way back is not to the portal, and before
  // `goBack` runs.
  function leave(): Promise<void> {
    if (frame.leadsToPortal) return goBack();
    ClearFooterBackNavValues();
    return portalCategory ? showpage(HOME) : goBack();
  }

  // Tapping the tab that is already open does nothing, unless its pane reports that it is stale;
  // then it is opened again.
  function openTab(tab: Tab): void {
    if (tab !== panes.current || panes.behaviour?.isStale?.()) go[tab]();
  }

  return {
    start: AssignConCallBackForQR,
    taps: { openTab, OnBackFromQandRScreen: () => showpage(SEARCH_HOME) },
    back,
    mayLeave: () => isPortalsForm || panes.mayLeave(),
    // Coming back always lands on the list, whatever the visit began with, but keeps the portal's
    // category as its filter.
    returnWith: () => ({ on: 'list', category: portalCategory }),
  };
}
