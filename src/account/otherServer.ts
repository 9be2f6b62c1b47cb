import { callPrefix } from '../core/serverAddress.ts';
import { settings } from '../core/settings.ts';
import type { View } from '../shell/view.ts';

/** Tells testers when the app talks to another server than the one it was built for. */
export function GetAllSupportFunctions(view: View): void {
  const { hostname } = new URL(callPrefix(), settings.server);
  if (hostname === new URL(settings.server).hostname) return;
  view.find('#lblServerURL').textContent = `You are currently connected to: ${hostname}`;
  view.find('#divServerInfoMR').hidden = false;
}
