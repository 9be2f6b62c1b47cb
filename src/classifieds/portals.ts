/** The Job Portal and the Property Portal: shortcuts to some categories of the classifieds. */
import { Category } from '../api/classifieds.ts';
import { m_strmsgAjaxError, ZNAjaxAlert } from '../core/dialogs.ts';
import { ValidateLoginTrkId } from '../core/session.ts';
import jobs from '../screens/MJobPortal.htm?raw';
import properties from '../screens/MPropertyRelated.htm?raw';
import { showFooter } from '../shell/footer.ts';
import { CLASSIFIEDS, leaveHub, openFromHere } from '../shell/navigation.ts';
import type { Screen, View } from '../shell/view.ts';
import { GetQorAdCategories, GetQorAdDDLCategories } from './masters.ts';

export const jobPortal: Screen = { markup: jobs, open };
export const propertyPortal: Screen = {
  markup: properties,
  // Both portals share one behaviour, and only this one adds `keepsHomePress` to it.
  open: (view) => ({ ...open(view), keepsHomePress: true }),
};

function open(view: View) {
  showFooter(view);
  return {
    start: ValidateLoginTrkId,
    taps: {
      // The markup names a category by its key in `Category`, and the value is looked up here. A
      // form has to load the category lists first, while `find` goes to the list at once.
      post: (category: keyof typeof Category) => openForm(Category[category], view.signal),
      find: (category: keyof typeof Category) =>
        openFromHere(CLASSIFIEDS, { on: 'list', category: Category[category] }),
    },
    back: leaveHub,
  };
}

/** Loads the categories that the classifieds screen needs, then opens the form. */
async function openForm(category: Category, signal: AbortSignal): Promise<void> {
  const options = { signal, failText: null };
  // The form finds its category in the stored rows and does not open without them, so both lists
  // must have arrived before the screen changes. They load one after the other, and if the first
  // brings no rows the second is not requested.
  const isLoaded = (await GetQorAdCategories(options)) && (await GetQorAdDDLCategories(options));
  // One message stands for a failure of either list, and the user stays on the portal.
  if (!isLoaded) return ZNAjaxAlert(m_strmsgAjaxError);
  await openFromHere(CLASSIFIEDS, { on: 'form', category });
}
