/** The connection: the network's events, and whether the server can be reached. */
import { CloseModalPopUp, OpenModalPopUp, reportFailure } from './dialogs.ts';
import { loadMaps } from './maps.ts';
import { HasInternetConnection, manageOnLineMode } from './online.ts';
import { m_nAjxTimeoutDuration, post } from './server.ts';
import { core, phone } from './state.ts';

const PROBE_AGAIN_AFTER = 1000;

/** How often the connection was lost. An answer to an earlier question doesn't tell that it is back. */
let losses = 0;

/** Records the online state, then runs `start`. */
export async function AssignConMode(start: () => unknown): Promise<void> {
  try {
    manageOnLineMode(HasInternetConnection());
    await start();
  } catch (failure) {
    reportFailure('AssignConMode', failure);
  }
}

/** Shows the offline dialog when the connection is lost, and looks for the server when it returns. */
export function DefineOnOffLineEvnts(reached: () => void): void {
  phone.on('online', () => onOnline(reached));
  phone.on('offline', () => {
    losses += 1;
    OpenModalPopUp('divSwitchOffline');
  });
}

/** Calls `reached` once the server answers, unless a screen is open by then. Also loads the maps. */
export function onOnline(reached: () => void): void {
  VldtAbleToReqSrvr(reached);
  loadMaps();
}

let probeAgain: ReturnType<typeof setTimeout> | undefined;

/** Polls the server until it answers, then closes the offline dialog. */
async function VldtAbleToReqSrvr(reached: () => void): Promise<void> {
  if (probeAgain) return;
  const contentType = 'application/x-www-form-urlencoded; charset=UTF-8';
  const lossesBefore = losses;
  const answer = await post('/Index.aspx', { body: '{}', contentType, timeout: m_nAjxTimeoutDuration });
  if (!answer.failure && losses === lossesBefore) {
    manageOnLineMode(true);
    CloseModalPopUp('divSwitchOffline');
    if (!core.m_nIsAnyPageLoad) reached();
    return;
  }
  // A start without a connection raises no event.
  if (!HasInternetConnection()) OpenModalPopUp('divSwitchOffline');
  probeAgain ??= setTimeout(() => {
    probeAgain = undefined;
    VldtAbleToReqSrvr(reached);
  }, PROBE_AGAIN_AFTER);
}
