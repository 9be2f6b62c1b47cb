/** The one way back: what floats above the screen goes first, then the screen's own rule decides. */
import { isScreenHeld } from '../core/busy.ts';
import { openDialogs, reportFailure } from '../core/dialogs.ts';
import { MinimizeOrExitAppInVrsnUpgrde } from '../core/gate.ts';
import { phone } from '../core/state.ts';
import { goBack } from './navigation.ts';
import { closeOver, isOverlayOpen, top } from './screens.ts';
import { shell } from './state.ts';
import { closeMenu } from './taps.ts';

/** Handles each press of back, on every screen. */
export async function DefineBckbtnforHome(): Promise<void> {
  try {
    if (!MinimizeOrExitAppInVrsnUpgrde() || leaveWhileOffline()) return;
    if (isScreenHeld() || closeUppermostDialog() || closeMenu()) return;
    const behaviour = top()?.behaviour;
    if (!behaviour) return;
    if (!behaviour.keepsHomePress) shell.m_nMinimizetheApp = 0;
    await (behaviour.back ?? (isOverlayOpen() ? closeOver : goBack))();
  } catch (failure) {
    reportFailure('DefineBckbtnforHome', failure);
  }
}

/** The offline dialog stays until the server answers. */
function leaveWhileOffline(): boolean {
  const isOffline = openDialogs().some((dialog) => dialog.id === 'divSwitchOffline');
  if (isOffline) phone.device?.minimise?.();
  return isOffline;
}

/** The host page's dialogs stand in the order in which they may lie on one another. */
function closeUppermostDialog(): boolean {
  const dialog = openDialogs().at(-1);
  dialog?.close();
  return dialog !== undefined;
}
