/** The classifieds screen: what it opens on, and where back leads from each of its panes. */
import '../screens/MQandR.css';
import { numberOf } from '../core/values.ts';
import markup from '../screens/MQandR.htm?raw';
import { CLASSIFIEDS, ClearFooterBackNavValues, goBack, HOME, SEARCH_HOME } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { QR_GetAllQRListingInfo } from './browse/allPosts.ts';
import { openNotifiedPost } from './browse/detail.ts';
import { QR_GetSentQRListingInfo } from './browse/yourPosts.ts';
import { Frame, type Tab } from './frame.ts';
import { GetQorAdCategories } from './masters.ts';
import { QorAOpenCategoryScreen } from './post/chooser.ts';
import { LoadHtmlDivbasedOnCategory, QorAOpenNewRequest } from './post/form.ts';
import type { ClassifiedsEntry } from './state.ts';

export const classifiedsScreen: Screen<ClassifiedsEntry | undefined> = { markup, open };

/** Opens the post that a notice links to. */
export function OnPostClickInNtfScreen(post: number | string): Promise<void> {
  return showpage(CLASSIFIEDS, { on: 'post', id: numberOf(post) });
}

function open(view: View, entry: ClassifiedsEntry = { on: 'list' }): Behaviour<ClassifiedsEntry> {
  const portalCategory = 'category' in entry ? entry.category : undefined;
  /** The first list of a visit is filtered by the portal's category. */
  let preset = entry.on === 'list' ? entry.category : undefined;
  const frame: Frame = new Frame(view, {
    list() {
      QR_GetAllQRListingInfo(frame, preset ?? 0);
      preset = undefined;
    },
    yours: () => QR_GetSentQRListingInfo(frame),
    chooser: () => QorAOpenCategoryScreen(frame),
    form: (category) => QorAOpenNewRequest(frame, category),
    edit: (post) => LoadHtmlDivbasedOnCategory(frame, post),
    back,
  });
  const mayLeave = () => frame.top?.behaviour.mayLeave?.() ?? true;

  function AssignConCallBackForQR(): unknown {
    if (entry.on === 'form') {
      frame.go.form(entry.category);
      // The server's categories may lack the portal's.
      return frame.top ?? frame.go.chooser();
    }
    GetQorAdCategories({ signal: view.signal, overlay: false, failText: null });
    if (entry.on === 'post') return openNotifiedPost(frame, entry.id);
    const tapped = numberOf(shell.m_strNtfPostId);
    shell.m_strNtfPostId = '';
    return tapped ? openNotifiedPost(frame, tapped) : frame.go[entry.on]();
  }

  async function back(): Promise<unknown> {
    const leaving = frame.top;
    if (leaving?.name === 'list' || (leaving?.name === 'form' && leadsToPortal())) return leave();
    if (!(await mayLeave()) || frame.top !== leaving || frame.closeTop()) return;
    return frame.go.list();
  }

  /** A portal is the way back only until a post is opened. */
  function leadsToPortal(): boolean {
    return portalCategory !== undefined && !frame.hasShown('detail');
  }

  function leave(): Promise<void> {
    if (leadsToPortal()) return goBack();
    ClearFooterBackNavValues();
    return portalCategory ? showpage(HOME) : goBack();
  }

  function openTab(tab: Tab): void {
    if (tab !== frame.top?.name || frame.top.behaviour.isStale?.()) frame.go[tab]();
  }

  return {
    start: AssignConCallBackForQR,
    taps: {
      openTab,
      OnBackFromQandRScreen: () => showpage(SEARCH_HOME),
      // The list's button, though it stands in the header.
      OpenLocationInfoPopup: () => frame.top?.behaviour.taps?.OpenLocationInfoPopup?.(),
    },
    back,
    // The form that a portal opened returns there without a question.
    mayLeave: () => (entry.on === 'form' && !frame.hasShown('yours')) || mayLeave(),
    returnWith: () => ({ on: 'list', category: portalCategory }),
    signal: () => frame.top?.view.signal ?? view.signal,
  };
}
