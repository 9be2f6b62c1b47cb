/** The classifieds screen: what it opens on, and where back leads from each of its panes. */
import '../screens/MQandR.css';
import markup from '../screens/MQandR.htm?raw';
import { CLASSIFIEDS, ClearFooterBackNavValues, goBack } from '../shell/navigation.ts';
import { showpage } from '../shell/screens.ts';
import { shell } from '../shell/state.ts';
import type { Behaviour, Screen, View } from '../shell/view.ts';
import { Frame, type Tab } from './frame.ts';
import { QorAOpenCategoryScreen } from './post/chooser.ts';
import { QorAOpenNewRequest } from './post/form.ts';
import type { ClassifiedsEntry } from './state.ts';

export const classifiedsScreen: Screen<ClassifiedsEntry | undefined> = { markup, open };

/** Opens the post that a notice links to. */
export function OnPostClickInNtfScreen(post: number | string): Promise<void> {
  shell.m_strNtfPostId = String(post);
  return showpage(CLASSIFIEDS);
}

function open(view: View, entry: ClassifiedsEntry = { on: 'list' }): Behaviour<ClassifiedsEntry> {
  const portalCategory = entry.on === 'chooser' ? undefined : entry.category;
  const frame: Frame = new Frame(view, {
    list: () => frame.load('list', 'All Classifieds', '', () => ({})),
    yours: () => frame.load('yours', 'Your Posts', '', () => ({})),
    chooser: () => QorAOpenCategoryScreen(frame),
    form: (category) => QorAOpenNewRequest(frame, category),
  });
  const mayLeave = () => frame.top?.behaviour.mayLeave?.() ?? true;

  function AssignConCallBackForQR(): unknown {
    return entry.on === 'form' ? frame.go.form(entry.category) : frame.go[entry.on]();
  }

  async function back(): Promise<unknown> {
    const leaving = frame.top;
    if (leaving?.name === 'list' || (leaving?.name === 'form' && portalCategory)) return leave();
    if (!(await mayLeave()) || frame.top !== leaving) return;
    return frame.closeTop() || frame.go.list();
  }

  function leave(): Promise<void> {
    if (!portalCategory) ClearFooterBackNavValues();
    return goBack();
  }

  return {
    start: AssignConCallBackForQR,
    taps: {
      openTab: (tab: Tab) => tab === frame.top?.name || frame.go[tab](),
      OnBackFromQandRScreen: () => showpage('MNewLanding.htm'),
      OpenLocationInfoPopup: () => {},
    },
    back,
    // The form that a portal opened returns there without a question.
    mayLeave: () => entry.on === 'form' || mayLeave(),
    returnWith: () => ({ on: 'list', category: portalCategory }),
    signal: () => frame.top?.view.signal ?? view.signal,
  };
}
