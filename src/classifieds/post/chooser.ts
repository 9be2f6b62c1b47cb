/** "Choose a Category": the tiles that lead to the forms. */
import './chooser.css';
import type { ClassifiedCategoryRow } from '../../api/classifieds.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { numberOf } from '../../core/values.ts';
import { isPicture, PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { CLASSIFIEDS } from '../../shell/navigation.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import type { Frame } from '../frame.ts';
import { GetQorAdCategories } from '../masters.ts';
import { classifieds } from '../state.ts';

const tap = tapFor<{ QA_CategoryLink(category: number): unknown }>();

export function QorAOpenCategoryScreen(frame: Frame): void {
  ManageScreenNavigations(CLASSIFIEDS, 'PostQstnOrAdd');
  frame.load('chooser', 'Choose a Category', '', (view) => ({
    start: () => showCategories(view),
    taps: { QA_CategoryLink: frame.go.form },
  }));
}

/** The tiles of the last load stay while the new ones load, and when that fails. */
async function showCategories(view: View): Promise<void> {
  PrepareQorAdCategoriesUI(view);
  await GetQorAdCategories({ signal: view.signal });
  if (view.signal.aborted) return;
  if (classifieds.m_strArrCategories.length > 0) PrepareQorAdCategoriesUI(view);
  else show(view.root, html`<p class="empty">${m_strmsgAjaxError}</p>`);
}

function PrepareQorAdCategoriesUI(view: View): void {
  const rows = classifieds.m_strArrCategories;
  if (rows.length === 0) return;
  show(
    view.root,
    html`<div id="divCategoryQAList" class="tiles category-tiles">${rows.map(tile)}</div>
      <p id="divFootNote" class="soft">
        <b>Note:</b> Please ensure that your posts adhere to the Terms &amp; Conditions. Any posts that are duplicitous,
        incorrect, duplicate or violating any of the Terms &amp; Conditions will be deleted without notice.
      </p>`,
  );
}

function tile({ ID, CN, CIMG }: ClassifiedCategoryRow): Markup {
  return html`<button class="tile" ${tap('QA_CategoryLink', numberOf(ID))}>
    <i class="avatar">${isPicture(CIMG) && html`<img src="${PrepareDefaultImage(CIMG)}" alt="">`}</i>
    <span id="div_${numberOf(ID)}">${CN}</span>
  </button>`;
}
