/** The Job Portal and the Property Portal: the short ways to some categories of the classifieds. */
import '../screens/MJobPortal.css';
import { GetQACategoryMaster, GetQADDLCategoryMaster } from '../api/classifieds.ts';
import { callServer } from '../core/server.ts';
import { ValidateLoginTrkId } from '../core/session.ts';
import { parseJson } from '../core/store.ts';
import jobs from '../screens/MJobPortal.htm?raw';
import properties from '../screens/MPropertyRelated.htm?raw';
import { showFooter } from '../shell/footer.ts';
import { CLASSIFIEDS, leaveHub, openFromHere } from '../shell/navigation.ts';
import type { Screen, View } from '../shell/screens.ts';
import { Category, classifieds, type Opening } from './state.ts';

export const jobPortal: Screen = { markup: jobs, open };
export const propertyPortal: Screen = {
  markup: properties,
  open: (view) => ({ ...open(view), keepsHomePress: true }),
};

function open(view: View) {
  classifieds.opening = { on: 'list' };
  showFooter(view);
  return {
    start: ValidateLoginTrkId,
    taps: {
      post: (category: keyof typeof Category) => post(Category[category], view.ticket),
      find: (category: keyof typeof Category) => openOn({ on: 'list', category: Category[category] }),
    },
    back: leaveHub,
  };
}

/** Opens the category's form, once the categories that the classifieds screen needs for it are there. */
async function post(category: Category, ticket: AbortSignal): Promise<void> {
  const categories = await callServer(GetQACategoryMaster, {}, { ticket });
  const rows = categories?.[0] === '1' && parseJson(categories[1])?.Table;
  if (!rows) return;
  const filter = await callServer(GetQADDLCategoryMaster, {}, { ticket });
  const filterRows = filter?.[0] === '1' && parseJson(filter[1])?.Table;
  if (!filterRows) return;
  classifieds.m_strArrCategories = rows;
  classifieds.m_strArrDDLCategories = filterRows;
  await openOn({ on: 'form', category });
}

/** Back from the classifieds leads to the portal again. */
function openOn(opening: Opening): Promise<void> {
  classifieds.opening = opening;
  return openFromHere(CLASSIFIEDS);
}
