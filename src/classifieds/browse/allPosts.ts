/** All Classifieds: the others' posts around the browse place, page by page. */

import { type ClassifiedPostRow, GetAllPostQsAds } from '../../api/classifieds.ts';
import { callServer } from '../../core/server.ts';
import { m_nApkVersion, phone } from '../../core/state.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { Cmn_NLLoadLSLocationData, changePlace } from '../../places/header.ts';
import { type Place, storedPlace } from '../../places/places.ts';
import fragment from '../../screens/MQRAllPosts.htm?raw';
import { setTaps, type View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import type { Frame, PaneBehaviour } from '../frame.ts';
import { GetQorAdDDLCategories } from '../masters.ts';
import { type Filters, filterBar } from './filters.ts';
import { postList } from './postList.ts';

/**
 * Shows other users' posts as a list that grows page by page under a filter bar. The first page is
 * requested with the preset category alone; each later request takes its filters from the bar. Two
 * counters drive the paging: the rows received so far are the offset of the next request, and
 * together with the server's total they decide whether the More link shows. Changing a filter or
 * the place starts again from offset zero. The category names load alongside the first page, so
 * the title is set again once they arrive.
 */
const NO_POSTS = 'There are no posts for the selected filters. Please change your selection.';

/** `preset` is the category that a portal filters by; 0 for all. */
export function QR_GetAllQRListingInfo(frame: Frame, preset: number): void {
  Cmn_NLLoadLSLocationData(frame.view);
  frame.panes.load('list', fragment, (pane) => open(frame, pane, preset));
}

function open(frame: Frame, pane: View, preset: number): PaneBehaviour {
  const more = pane.find('#divQRMoreLink');
  const bar = filterBar(pane, preset, filter);
  const { posts, taps } = postList(frame, pane, {
    isOwn: false,
    load: fetchPage,
    empty: NO_POSTS,
    shown: showEnd,
    removed,
  });
  /** The first request names none but the portal's. */
  let filters: Filters = { CategoryType: preset, IsLocation: 0, FAndF: 0, Event: 0 };
  /** How many of the server's rows were received, and how many it has. */
  let m_nTotalPrprdRcds = 0;
  let m_nRecordCount = 0;

  async function fetchPage(signal: AbortSignal): Promise<ClassifiedPostRow[] | undefined> {
    showTitle();
    ManageScreenNavigations(pane.page, 'AllQustns');
    // The offset counts the rows the server sent, not the rows on screen. After a page of 20 with
    // 2 repeats the list grows by 18, yet the next request must start at 20.
    const paging = { QAID: m_nTotalPrprdRcds, RC: m_nTotalPrprdRcds, AV: m_nApkVersion };
    const request = { ...positionFields(browsePlace()), ...paging, ...filters };
    // Once the list holds data, the call itself tells a failure.
    const isFurther = posts.data !== undefined;
    const reply = await callServer(GetAllPostQsAds, request, { signal, tellsFailure: isFurther });
    if (!reply) return undefined;
    m_nTotalPrprdRcds += reply.posts.length;
    // An empty page ends the list: the total drops to the number received, so More disappears even
    // if an earlier total promised further rows.
    m_nRecordCount = reply.posts.length > 0 ? reply.total : m_nTotalPrprdRcds;
    // New posts push the older ones onto the next page, where they come again.
    return reply.posts.filter(({ ID }) => !posts.data?.some((post) => post.ID === ID));
  }

  function showTitle(): void {
    frame.panes.setTitle('list', bar.title());
  }

  function showEnd(): void {
    more.hidden = m_nTotalPrprdRcds >= m_nRecordCount;
    // Removing the last row leaves an empty array behind, and the redraw brings up the text for no
    // posts.
    if (more.hidden && posts.data?.length === 0) posts.redraw();
  }

  function removed(): void {
    // Both counters drop together, so 20 of 45 becomes 19 of 44 and 25 rows remain to be fetched.
    m_nTotalPrprdRcds -= 1;
    m_nRecordCount -= 1;
    showEnd();
  }

  /** "Nearby" needs a place, so the user is asked for one. Without it the list stays as it was. */
  async function filter(): Promise<void> {
    const lacksPlace = bar.isNearby() && !browsePlace();
    // If the user declines to choose a place, only the bar goes back and nothing is fetched.
    if (lacksPlace && !(await changePlace(frame.view, 'position'))) bar.selectAnywhere();
    else await restart();
  }

  // The offset and the filters must be set before the reload, because fetchPage sends both.
  function restart(): Promise<void> {
    posts.clear();
    more.hidden = true;
    m_nTotalPrprdRcds = 0;
    filters = bar.values();
    return posts.reload();
  }

  async function QR_GetAllQRListingInfoBsdOnDLLOrScroll(): Promise<void> {
    filters = bar.values();
    await posts.extend(fetchPage);
    showEnd();
  }

  async function OpenLocationInfoPopup(): Promise<void> {
    if (!(await changePlace(frame.view))) return;
    // The pane may have closed while the place was being chosen; throwing here keeps the closed
    // pane from being reset and reloaded.
    pane.signal.throwIfAborted();
    bar.resetEventDate();
    await restart();
  }

  async function loadCategories(): Promise<void> {
    if (!(await GetQorAdDDLCategories({ signal: pane.signal, overlay: false, failText: null }))) return;
    bar.PrepareQRCategoriesDdl();
    showTitle();
  }

  setTaps(frame.view.find('#tdLocationHeader'), { OpenLocationInfoPopup });
  return {
    start: () => Promise.all([posts.open(), loadCategories()]),
    taps: { ...taps, QR_GetAllQRListingInfoBsdOnDLLOrScroll },
    isStale: () => !posts.isCurrent,
  };
}

/**
 * A stored place wins over the fixed one; undefined if there is neither.
 */
function browsePlace(): Place | undefined {
  return storedPlace() ?? phone.fixedPlace;
}
