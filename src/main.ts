/** Kovira's start, in the order in which it happens. */
import './styles/app.css';
import './app/intro.ts';
import { DefineOnOffLineEvnts, onOnline } from './core/connection.ts';
import { reportUnhandledRejections, settleAroundDialogs } from './core/dialogs.ts';
import { FindEnvironment, isDesktop } from './core/environment.ts';
import { ValidateAppVersion, whenGatePasses } from './core/gate.ts';
import { GetGlobalValues } from './core/globals.ts';
import { loadPersistently } from './core/loading.ts';
import { GetServerInfo } from './core/serverAddress.ts';
import { EvaluateAndGetLgnTrkId, ValidateLoginTrkId } from './core/session.ts';
import { core, phone, runOn } from './core/state.ts';
import { stored, storedForRun } from './core/store.ts';
import { painted } from './core/timing.ts';
import { browserPhone } from './platform/browser.ts';
import { desktopPhone } from './platform/desktop.ts';
import type { Phone } from './platform/phone.ts';
import { DefineBckbtnforHome } from './shell/back.ts';
import { HOME } from './shell/navigation.ts';
import { loaderOf } from './shell/screens.ts';
import { DefineDocumentClick, holdKeysToTapRules } from './shell/taps.ts';

findPhone().then(start);

/** Only the installed app has the bridge. The simulator hands its phone to the frame that shows the app. */
async function findPhone(): Promise<Phone> {
  if ('Capacitor' in window) return (await import('./platform/native/nativePhone.ts')).connectPhone();
  const simulated = (window.frameElement as { phone?: Phone } | null)?.phone;
  return simulated ?? (isDesktop(navigator.userAgent) ? desktopPhone : browserPhone);
}

function start(platform: Phone): void {
  runOn(platform);
  phone.whenReady(() => {
    const { device } = phone;
    if (!device) return;
    device.useSystemTextZoom(false);
    stored.write('WXDeviceRegID', device.id);
    device.analytics?.collect();
  });

  FindEnvironment();
  reportUnhandledRejections();
  GetServerInfo();

  whenGatePasses(async () => {
    WXM_ManagePageLoad();
    if (phone.offerScreens)
      import('./app/unlisted.ts').then((list) => phone.offerScreens?.(list.unlistedScreens));
    await painted();
    GetGlobalValues();
  });
  ValidateAppVersion()
    .then(painted)
    .then(() => onOnline(ValidateAppVersion));
  // Loads while the server checks the version. If that fails, the start loads it again.
  if (EvaluateAndGetLgnTrkId() > 0)
    loadSignedInStart()
      .then(() => loaderOf(HOME)())
      .catch(() => {});

  DefineDocumentClick();
  settleAroundDialogs();
  holdKeysToTapRules();
  phone.on('backbutton', DefineBckbtnforHome);
  DefineOnOffLineEvnts(ValidateAppVersion);
}

function loadSignedInStart() {
  return import('./app/start.ts');
}

/** Restores the login and opens the first screen; without a login that is the intro. */
async function WXM_ManagePageLoad(): Promise<void> {
  core.m_strUserId = storedForRun.read('WXUID') || stored.read('WXUID') || '';
  core.m_nLoginTrkId = EvaluateAndGetLgnTrkId();
  if (ValidateLoginTrkId()) await (await loadPersistently(loadSignedInStart)).startSignedIn();
}
