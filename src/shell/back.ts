/** The one way back: what floats above the screen goes first, then the screen's own rule decides. */
import { openDialogs, reportFailure } from '../core/dialogs.ts';
import { MinimizeOrExitAppInVrsnUpgrde } from '../core/gate.ts';
import { register } from '../core/operations.ts';
import { phone } from '../core/state.ts';
import { closeOver, top } from './screens.ts';
import { shell } from './state.ts';

export async function DefineBckbtnforHome(): Promise<void> {
  try {
    if (!MinimizeOrExitAppInVrsnUpgrde() || leaveWhileOffline() || closeUppermostDialog()) return;
    const behaviour = top()?.behaviour;
    if (!behaviour) return;
    if (!behaviour.keepsHomePress) shell.m_nMinimizetheApp = 0;
    await (behaviour.back ?? closeOver)();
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

declare module '../core/operations.ts' {
  interface Operations {
    DefineBckbtnforHome: typeof DefineBckbtnforHome;
  }
}
register({ DefineBckbtnforHome });
