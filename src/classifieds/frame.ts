/**
 * The frame of the classifieds screen. A footer tab takes the place of all panes before it; a post and a form lie over
 * what opened them.
 */
import type { ClassifiedPostRow } from '../api/classifieds.ts';
import { Panes } from '../shell/panes.ts';
import type { Behaviour, View } from '../shell/view.ts';

export type Tab = 'list' | 'chooser' | 'yours';

/** How one view opens another. */
export interface Ways {
  /** All Classifieds, from its first page. */
  list(): unknown;
  /** Your Posts, loaded anew. It closes a form without asking. */
  yours(): unknown;
  chooser(): unknown;
  /** The form for a new post, by the category's id. */
  form(category: number): unknown;
  edit(post: ClassifiedPostRow): unknown;
  back(): unknown;
}

export interface PaneBehaviour extends Behaviour {
  /** Whether a tap on the pane's own tab loads it again. */
  isStale?(): boolean;
}

export interface Frame {
  readonly view: View;
  readonly go: Ways;
  readonly panes: Panes<Tab | 'detail' | 'form', PaneBehaviour>;
  /** Whether the screen is left for the portal that it was opened from. Opening a post ends that. */
  leadsToPortal: boolean;
}

export function openFrame(view: View, go: Ways, leadsToPortal = false): Frame {
  const panes: Frame['panes'] = new Panes(view, ['detail', 'list', 'chooser', 'yours', 'form'], {
    chooser: 'Choose a Category',
    yours: 'Your Posts',
  });
  return { view, go, panes, leadsToPortal };
}
