/** Sharing a professional's business card as a picture. The server writes the card. */
import './share.css';
import {
  Listing,
  GetOthersShareFullProfessionalDetails as othersCard,
  GetShareFullProfessionalDetails as ownCard,
} from '../../api/discovery.ts';
import { m_strmsgAjaxError, OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { hostElement, type Markup, show } from '../../core/markup.ts';
import { sanitised } from '../../core/sanitise.ts';
import { callServer } from '../../core/server.ts';
import { visibleSignal } from '../../core/signals.ts';
import { core, isApp } from '../../core/state.ts';
import { drawPicture, sharePicture } from '../../device/sharing.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { discovery } from '../state.ts';

/** Shares the user's own card. */
export function GetShareFullProfessionalDetails(): Promise<void> {
  return shareCard(ownCard, 0);
}

export function GetOthersShareFullProfessionalDetails(userId: number): Promise<void> {
  return shareCard(othersCard, userId);
}

/** Shows the card in the preview; the apps also hand its picture to the share sheet. */
async function shareCard(method: typeof ownCard, userId: number): Promise<void> {
  const signal = visibleSignal();
  ManageScreenNavigations('MFullDetails.htm');
  const request = {
    PrfsnlUserId: userId > 0 ? userId : Number(core.m_strUserId),
    ProfessionType: 0,
    TableType: Listing.registered,
    Mode: discovery.m_nFullDtlsLoadedFrom,
    Environment: core.m_nEnvVal,
  };
  const reply = await callServer(method, request, { signal, tellsFailure: true });
  if (!reply?.card) return;
  const card = await sanitised(reply.card);
  signal?.throwIfAborted();
  show(hostElement('divShareImageWithData'), card);
  OpenModalPopUp('ShareImgModal');
  if (isApp()) await ShareMessage(card);
}

/** Hands the card to the share sheet, as a picture. */
async function ShareMessage(card: Markup): Promise<void> {
  // Not the preview itself: an element outside the page is drawn as wide as the page.
  const sheet = document.createElement('div');
  show(sheet, card);
  const picture = await drawPicture(sheet);
  if (picture) await sharePicture(picture);
  else ZNAlert(m_strmsgAjaxError);
}
