/** "Choose a Category": the tiles that lead to the forms. */
import './chooser.css';
import type { ClassifiedCategoryRow } from '../../api/classifieds.ts';
import { html, type Markup, tapFor } from '../../core/markup.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import { CLASSIFIEDS } from '../../shell/navigation.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import type { Frame, PaneBehaviour } from '../frame.ts';
import { GetQorAdCategories } from '../masters.ts';
import { classifieds } from '../state.ts';

const tap = tapFor<{ QA_CategoryLink(category: number): unknown }>();

export function QorAOpenCategoryScreen(frame: Frame): void {
  ManageScreenNavigations(CLASSIFIEDS, 'PostQstnOrAdd');
  frame.panes.load('chooser', '<div class="categories"></div>', (pane) => open(frame, pane));
}

/**
 * Connects the tiles to the form: a tap passes the tile's id to `frame.go.form`, and the tiles
 * come from the stored categories, which each successful load replaces.
 */
function open(frame: Frame, pane: View): PaneBehaviour {
  const categories = new ServerContent(pane.find('.categories'), pane, {
    // The loader stores the rows in the shared state and returns only whether any arrived, so they
    // are read from there. When none arrived, null is returned even if older rows are still
    // stored.
    load: async (signal) => ((await GetQorAdCategories({ signal })) ? classifieds.m_strArrCategories : null),
    draw: PrepareQorAdCategoriesUI,
  });
  // The tiles of the last load stay while the new ones load.
  if (classifieds.m_strArrCategories.length > 0) categories.show(classifieds.m_strArrCategories);
  // `start` reloads even when stored tiles are already on show, so changes on the server reach the
  // user.
  return {
    start: categories.reload,
    taps: { QA_CategoryLink: frame.go.form },
    isStale: () => !categories.isCurrent,
  };
}

function PrepareQorAdCategoriesUI(rows: ClassifiedCategoryRow[]): Markup {
  return html`<div id="divCategoryQAList" class="tiles category-tiles">${rows.map(tile)}</div>
    <p id="divFootNote" class="soft">
      <b>Note:</b> Please ensure that your posts adhere to the Terms &amp; Conditions. Any posts that are duplicitous,
      incorrect, duplicate or violating any of the Terms &amp; Conditions will be deleted without notice.
    </p>`;
}

/**
 * The tap sends the `ID` of the master row, which is what `QorAOpenNewRequest` searches by; it is
 * not the `CI` that `categoryNamed` compares. A category without a picture keeps an empty avatar,
 * so the tiles stay alike.
 */
function tile({ ID, CN, CIMG }: ClassifiedCategoryRow): Markup {
  return html`<button class="tile" ${tap('QA_CategoryLink', ID)}>
    <i class="avatar">${CIMG && html`<img src="${PrepareDefaultImage(CIMG)}" alt="">`}</i>
    <span id="div_${ID}">${CN}</span>
  </button>`;
}
