/** The footer that the hubs and the search home share. */
import { html, show, tap } from '../core/markup.ts';
import { isProfessional } from '../core/user.ts';
import { CLASSIFIEDS, SEARCH_HOME } from './navigation.ts';
import type { PlainPage } from './screens.ts';
import type { View } from './view.ts';

interface FooterEntry {
  page: PlainPage;
  label: string;
  icon: string;
}

const ENTRIES: FooterEntry[] = [
  { page: SEARCH_HOME, label: 'Find Professionals', icon: 'search' },
  { page: 'MJobPortal.htm', label: 'Job Portal', icon: 'job' },
  { page: 'MPropertyRelated.htm', label: 'Property Portal', icon: 'house' },
  { page: CLASSIFIEDS, label: 'All Classifieds', icon: 'list' },
];
const PROFESSIONAL_CORNER: FooterEntry = {
  page: 'MProLanding.htm',
  label: 'Professional Corner',
  icon: 'person',
};
const PROFILE: FooterEntry = { page: 'MUserLanding.htm', label: 'Profile', icon: 'person' };

/** Fills the view's `<nav class="tabs">`, with the view's own entry marked. */
export function showFooter(view: View): void {
  const entries = [...ENTRIES, isProfessional() ? PROFESSIONAL_CORNER : PROFILE];
  show(
    view.find('.tabs'),
    html`${entries.map(
      ({ page, label, icon }) =>
        html`<button ${page === view.page ? html`aria-current="page"` : tap('followFooter', page)}><i class="icon" data-icon="${icon}"></i>${label}</button>`,
    )}`,
  );
}
