/** Adds the shared dialogs and the busy overlay to the host page. The intro needs none, and starts sooner without. */
import { insertBefore, Markup } from '../core/markup.ts';
import popups from './popups.htm?raw';

const firstOwnDialog = document.getElementById('divVersionUpdate');
if (firstOwnDialog) insertBefore(firstOwnDialog, new Markup(popups));
