/** The filter bar of All Classifieds. */
import './filters.css';
import { Category, type GetAllPostQsAds } from '../../api/classifieds.ts';
import type { RequestOf } from '../../api/method.ts';
import { advanceOnEnter } from '../../core/forms.ts';
import { html, show } from '../../core/markup.ts';
import { cmn_ArrsortResults } from '../../shell/format.ts';
import type { View } from '../../shell/view.ts';
import { classifieds } from '../state.ts';

/**
 * Runs the category, distance, connection and event date controls, and turns their state into the
 * part of a request that narrows the list. The chosen category lives in a variable, because the
 * options may arrive after the bar is built; the other values are read from the controls when
 * asked for. Each change by the user updates the bar first and then calls back, so the caller can
 * read the new values at once.
 */
export type Filters = Pick<
  RequestOf<typeof GetAllPostQsAds>,
  'CategoryType' | 'IsLocation' | 'FAndF' | 'Event'
>;

/** Calls `changed` after each change by the user. */
export function filterBar(pane: View, preset: number, changed: () => void) {
  const categories = pane.find<HTMLSelectElement>('#ddlCategory');
  const distance = pane.find<HTMLSelectElement>('#ddlLctn');
  const eventDates = pane.find('#divEventsRadioBtns');
  const radios = pane.findAll<HTMLInputElement>('[name="event"]');
  // With no radio checked the value is 0.
  const checkedDate = () => Number(radios.find(({ checked }) => checked)?.value ?? 0) as Filters['Event'];
  /** Kept outside the list, which may get its options only later. */
  let category = preset;

  function PrepareQRCategoriesDdl(): void {
    // Sorts a copy, so the shared category list keeps its order.
    const rows = cmn_ArrsortResults([...classifieds.m_strArrDDLCategories], 'CAN');
    const options = rows.map(({ ID, CAN }) => html`<option value="${ID}">${CAN}</option>`);
    show(categories, html`<option value="0">All Categories</option>${options}`);
    // The extra 1 skips "All Categories": a category at index 2 selects option 3. One that isn't
    // found gives -1 and so selects option 0, while the variable keeps its value.
    categories.selectedIndex = 1 + rows.findIndex(({ ID }) => ID === category);
  }

  function resetEventDate(): void {
    pane.find<HTMLInputElement>('#rbnToday').checked = true;
    eventDates.hidden = category !== Category.events;
  }

  PrepareQRCategoriesDdl();
  // Registered before the general change listener below, since listeners run in that order;
  // otherwise the list would reload with the previous category.
  categories.addEventListener('change', () => {
    category = Number(categories.value);
    resetEventDate();
  });
  pane.find('#divQRAllDropDowns').addEventListener('keydown', advanceOnEnter);
  for (const list of pane.findAll('select')) list.addEventListener('change', changed);
  // A click, so that the checked one reloads the list too.
  for (const radio of radios) radio.addEventListener('click', changed);

  return {
    PrepareQRCategoriesDdl,
    resetEventDate,
    isNearby: () => distance.value === '1',
    // Setting the value by script fires no change event, so this doesn't reload the list.
    selectAnywhere(): void {
      distance.value = '0';
    },
    title: () =>
      (categories.selectedIndex > 0 && categories.options[categories.selectedIndex]?.textContent) ||
      'All Classifieds',
    values: (): Filters => ({
      CategoryType: category,
      IsLocation: distance.value,
      FAndF: pane.find<HTMLSelectElement>('#ddlConnType').value,
      Event: category === Category.events ? checkedDate() : 0,
    }),
  };
}
