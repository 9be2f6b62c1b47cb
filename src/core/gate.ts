/** The version gate: no screen opens until the server says that this build may run. */
import { ValidateAppVersionNew } from '../api/core.ts';
import type { ReplyOf } from '../api/method.ts';
import { CloseModalPopUp, OpenModalPopUp } from './dialogs.ts';
import { isMobile } from './environment.ts';
import { canCloseApp, leaveApp } from './leaving.ts';
import { html, show } from './markup.ts';
import { type Registered, register } from './operations.ts';
import { callServer } from './server.ts';
import { settings } from './settings.ts';
import { core, Env, m_nApkVersion, phone } from './state.ts';

const AppId = { Android: 1, Ios: 2 } as const;
const CHECK_AGAIN_AFTER = 5000;

/** Which version popup is open. */
let notice: 'none' | keyof typeof notices = 'none';

/** What runs once, when the gate passes. */
let start: (() => void) | undefined;
let checkAgain: ReturnType<typeof setTimeout> | undefined;

export function whenGatePasses(then: () => void): void {
  start = then;
}

/** Asks the server whether this version may run, and then starts the app or tells why not. */
export async function ValidateAppVersion(): Promise<void> {
  clearTimeout(checkAgain);
  const nAppId = isMobile.iOS(phone.userAgent) ? AppId.Ios : AppId.Android;
  const reply = await callServer(
    ValidateAppVersionNew,
    { nAppId, nApkVersion: m_nApkVersion },
    { failText: null },
  );
  if (reply) core.m_nIsAnyPageLoad = 1;
  if (!start) return;
  if (reply?.status === '1') await decide(reply).catch(() => undefined);
  // Without a retry, an unusable reply or a notice that fails to load would leave the page empty, and nobody would
  // learn that the maintenance is over.
  if (notice === 'none' || notice === 'maintenance') checkLater();
}

function checkLater(): void {
  if (start) checkAgain = setTimeout(ValidateAppVersion, CHECK_AGAIN_AFTER);
}

async function decide(reply: ReplyOf<typeof ValidateAppVersionNew>): Promise<void> {
  if (reply.mandatory === 1) await tell('upgrade');
  else if (reply.running === 0) await tell('maintenance');
  else if (reply.current > m_nApkVersion) await tell('offer');
  else ManageRmngAjxCalls();
}

const updateNow = html`<button class="primary" data-tap="RedirectToPlayStore" autofocus>Update Now</button>`;
const updateLater = html`<button data-tap="ManageRmngAjxCalls">Update Later</button>`;
const close = html`<button class="primary" data-tap="CloseMntnceActvty">Close</button>`;

const notices = {
  upgrade: { text: 'msgMndtryAppUpgradeMsg', buttons: [updateNow] },
  maintenance: { text: 'msgAppUnderMntnce', buttons: [close] },
  offer: { text: 'msgAppUpgradeMsg', buttons: [updateLater, updateNow] },
} as const;

async function tell(which: keyof typeof notices): Promise<void> {
  // Drawn anew, it would lose the focus and a tap that has begun.
  if (notice === which) return;
  const { text, buttons } = notices[which];
  // Few starts need a text; the others don't wait for the catalogue.
  const { m_arrMsgs } = await import('./messages/common.ts');
  const popup = document.getElementById('divVersionUpdate');
  if (!popup) return;
  notice = which;
  const offered = buttons.filter((button) => button !== close || canCloseApp());
  show(popup, html`<p id="msgVersionUpdate">${m_arrMsgs[text]}</p><div class="buttons">${offered}</div>`);
  OpenModalPopUp(popup.id);
}

function closeNotice(): void {
  notice = 'none';
  CloseModalPopUp('divVersionUpdate');
}

/** Continues the start-up, once per run. */
function ManageRmngAjxCalls(): void {
  closeNotice();
  const startNow = start;
  start = undefined;
  startNow?.();
}

/** Opens the app's page in the phone's store, Apple's too, to upgrade it. */
function RedirectToPlayStore(): void {
  phone.openOutside(
    core.m_nEnv === Env.IosApp
      ? `itms-apps://itunes.apple.com/app/id${settings.appStoreId}`
      : `https://play.google.com/store/apps/details?id=${settings.playStoreId}`,
  );
}

/** Handles back while a version popup is open. Returns true if none is open. */
export function MinimizeOrExitAppInVrsnUpgrde(): boolean {
  if (notice === 'none') return true;
  if (notice === 'upgrade') leaveApp('minimise');
  else if (notice === 'maintenance') leaveApp('exit');
  else ManageRmngAjxCalls();
  return false;
}

const operations = { ManageRmngAjxCalls, CloseMntnceActvty: () => leaveApp('exit'), RedirectToPlayStore };
register(operations);

declare module './operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
