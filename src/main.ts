/** Kovira's start, in the order in which it happens. */
import './styles/app.css';
import './account/index.ts';
import './classifieds/index.ts';
import './connections/index.ts';
import './device/index.ts';
import './discovery/index.ts';
import './notifications/index.ts';
import './places/index.ts';
import './shell/navigation.ts';
import { DefineOnOffLineEvnts, onOnline } from './core/connection.ts';
import { reportUnhandledRejections } from './core/dialogs.ts';
import { FindEnvironment } from './core/environment.ts';
import { ValidateAppVersion, whenGatePasses } from './core/gate.ts';
import { GetGlobalValues } from './core/globals.ts';
import { perform } from './core/operations.ts';
import { painted } from './core/painted.ts';
import { GetServerInfo } from './core/serverAddress.ts';
import { core, phone, runOn } from './core/state.ts';
import { stored } from './core/store.ts';
import { browserPhone } from './platform/browser.ts';
import type { Phone } from './platform/phone.ts';
import { DefineBckbtnforHome } from './shell/back.ts';
import { AssignConCallBackForHdr, prepareFirstScreen, WXM_ManagePageLoad } from './shell/start.ts';
import { DefineDocumentClick } from './shell/taps.ts';

// The simulator hands its phone to the frame that shows the app.
runOn((window.frameElement as { phone?: Phone } | null)?.phone ?? browserPhone);

phone.whenReady(() => {
  const { device } = phone;
  if (!device) return;
  device.useSystemTextZoom(false);
  stored.write('WXDeviceRegID', device.id);
  device.analytics?.collect(true);
});

FindEnvironment();
reportUnhandledRejections();
GetServerInfo();

whenGatePasses(async () => {
  AssignConCallBackForHdr();
  WXM_ManagePageLoad();
  await painted();
  GetGlobalValues();
  // Asked without a login, it would lead a newcomer back to the intro.
  if (core.m_nLoginTrkId > 0) perform('GetProfsConnectedCount');
});
ValidateAppVersion()
  .then(painted)
  .then(() => onOnline(ValidateAppVersion));
prepareFirstScreen();

DefineDocumentClick();
phone.on('backbutton', DefineBckbtnforHome);
DefineOnOffLineEvnts(ValidateAppVersion);
