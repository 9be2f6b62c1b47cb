import { insertBefore, Markup } from '../core/markup.ts';
import popups from './popups.htm?raw';

/** Adds the shared dialogs and the busy overlay to the host page. The intro needs none, and starts sooner without. */
export function addPopups(): void {
  const versionPopup = document.getElementById('divVersionUpdate');
  if (versionPopup) insertBefore(versionPopup, new Markup(popups));
}
