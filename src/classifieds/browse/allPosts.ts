/** All Classifieds: the others' posts around the browse place, page by page. */

import { GetAllPostQsAds } from '../../api/classifieds.ts';
import { m_strmsgAjaxError, ZNAlert } from '../../core/dialogs.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { m_nApkVersion, phone } from '../../core/state.ts';
import { numberOf } from '../../core/values.ts';
import { positionFields } from '../../places/geocoding/geocoder.ts';
import { Cmn_NLLoadLSLocationData, changePlace } from '../../places/header.ts';
import { storedPlace } from '../../places/places.ts';
import fragment from '../../screens/MQRAllPosts.htm?raw';
import type { View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import type { Frame, PaneBehaviour } from '../frame.ts';
import { GetQorAdDDLCategories } from '../masters.ts';
import { type Filters, filterBar } from './filters.ts';
import { postList } from './postList.ts';

const NO_POSTS = 'There are no posts for the selected filters. Please change your selection.';

/** `preset` is the category that a portal filters by; 0 for all. */
export function QR_GetAllQRListingInfo(frame: Frame, preset: number): void {
  Cmn_NLLoadLSLocationData(frame.view);
  frame.load('list', 'All Classifieds', fragment, (pane) => open(frame, pane, preset));
}

function open(frame: Frame, pane: View, preset: number): PaneBehaviour {
  const message = pane.find('#divQREmptyAllListingInfo');
  const more = pane.find('#divQRMoreLink');
  const bar = filterBar(pane, preset, restart);
  const list = postList(frame, pane, { isOwn: false, removed });
  const nextRequest = latest(pane);
  /** How many of the server's rows were received, and how many it has. */
  let m_nTotalPrprdRcds = 0;
  let m_nRecordCount = 0;
  let hasFailed = false;

  async function loadPage(filters: Filters): Promise<void> {
    const signal = nextRequest();
    message.textContent = '';
    frame.setTitle('list', bar.title());
    ManageScreenNavigations(pane.page, 'AllQustns');
    const paging = { QAID: m_nTotalPrprdRcds, RC: m_nTotalPrprdRcds, AV: m_nApkVersion };
    const from = storedPlace() ?? phone.fixedPlace;
    const request = { ...positionFields(from), ...paging, ...filters };
    const reply = await callServer(GetAllPostQsAds, request, { signal });
    if (signal.aborted) return;
    hasFailed = reply?.[0] !== '1';
    if (!reply || hasFailed) return tellFailure(reply !== null);
    const rows = rowsIn(reply[1]);
    m_nTotalPrprdRcds += rows.length;
    m_nRecordCount = rows.length > 0 ? numberOf(reply[3]) : m_nTotalPrprdRcds;
    list.add(rows);
    showEnd();
  }

  /** Rows of earlier pages stay, and "MORE" can be tried again. */
  function tellFailure(isRefusal: boolean): void {
    if (list.isEmpty()) message.textContent = m_strmsgAjaxError;
    else if (isRefusal) ZNAlert(m_strmsgAjaxError);
  }

  function showEnd(): void {
    more.hidden = m_nTotalPrprdRcds >= m_nRecordCount;
    message.textContent = list.isEmpty() && more.hidden ? NO_POSTS : '';
  }

  function removed(): void {
    m_nTotalPrprdRcds -= 1;
    m_nRecordCount -= 1;
    showEnd();
  }

  function restart(): void {
    list.clear();
    more.hidden = true;
    m_nTotalPrprdRcds = 0;
    loadPage(bar.values());
  }

  async function OpenLocationInfoPopup(): Promise<void> {
    if (!(await changePlace(frame.view)) || pane.signal.aborted) return;
    bar.resetEventDate();
    restart();
  }

  async function start(): Promise<void> {
    loadPage({ CategoryType: preset, IsLocation: 0, FAndF: 0, Event: 0 });
    if (!(await GetQorAdDDLCategories({ signal: pane.signal, overlay: false, failText: null }))) return;
    bar.PrepareQRCategoriesDdl();
    frame.setTitle('list', bar.title());
  }

  return {
    start,
    taps: {
      ...list.taps,
      OpenLocationInfoPopup,
      QR_GetAllQRListingInfoBsdOnDLLOrScroll: () => loadPage(bar.values()),
    },
    isStale: () => hasFailed || list.wasActedOn(),
  };
}
