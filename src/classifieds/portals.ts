/** The Job Portal and the Property Portal: shortcuts to some categories of the classifieds. */
import { Category, GetQACategoryMaster, GetQADDLCategoryMaster } from '../api/classifieds.ts';
import { callServer, rowsIn } from '../core/server.ts';
import { ValidateLoginTrkId } from '../core/session.ts';
import jobs from '../screens/MJobPortal.htm?raw';
import properties from '../screens/MPropertyRelated.htm?raw';
import { showFooter } from '../shell/footer.ts';
import { CLASSIFIEDS, leaveHub, openFromHere } from '../shell/navigation.ts';
import type { Screen, View } from '../shell/view.ts';
import { classifieds } from './state.ts';

export const jobPortal: Screen = { markup: jobs, open };
export const propertyPortal: Screen = {
  markup: properties,
  open: (view) => ({ ...open(view), keepsHomePress: true }),
};

function open(view: View) {
  showFooter(view);
  return {
    start: ValidateLoginTrkId,
    taps: {
      post: (category: keyof typeof Category) => post(Category[category], view.signal),
      find: (category: keyof typeof Category) =>
        openFromHere(CLASSIFIEDS, { on: 'list', category: Category[category] }),
    },
    back: leaveHub,
  };
}

/** Loads the categories that the classifieds screen needs, then opens the form. */
async function post(category: Category, signal: AbortSignal): Promise<void> {
  const categories = await callServer(GetQACategoryMaster, {}, { signal });
  classifieds.m_strArrCategories = rowsIn(categories?.[1]);
  if (classifieds.m_strArrCategories.length === 0) return;
  const filter = await callServer(GetQADDLCategoryMaster, {}, { signal });
  classifieds.m_strArrDDLCategories = rowsIn(filter?.[1]);
  if (classifieds.m_strArrDDLCategories.length === 0) return;
  await openFromHere(CLASSIFIEDS, { on: 'form', category });
}
