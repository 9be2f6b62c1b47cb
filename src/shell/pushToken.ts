/** Tells the server where to send the user's push messages. */
import { ManageZorDevIdNew } from '../api/shell.ts';
import { perform } from '../core/operations.ts';
import { callServer } from '../core/server.ts';
import { core, phone } from '../core/state.ts';
import { stored } from '../core/store.ts';
import type { PushService } from '../platform/phone.ts';

/** The registration under way, and the login that it is for. */
let running: { login: number; done: Promise<void> } | undefined;

/** Registers the phone for the signed-in user. A failure is silent; the next call tries again. */
export async function callgetstrFCMTokenNo(): Promise<void> {
  const push = phone.device?.push;
  if (!push) return;
  const login = core.m_nLoginTrkId;
  if (running?.login !== login) running = { login, done: registerPhone(push).catch(() => undefined) };
  const current = running;
  await current.done;
  if (running === current) running = undefined;
}

async function registerPhone(push: PushService): Promise<void> {
  const isAllowed =
    (await push.isAllowed()) || (await push.requestPermission().finally(() => push.setBadge(0)));
  if (isAllowed) await ManageZorDevIdForNtfctns(await push.token());
}

/** Sends the push token to the server, in place of this phone's earlier one. */
async function ManageZorDevIdForNtfctns(token: string): Promise<void> {
  // The user may have signed out meanwhile.
  if (!token || core.m_nLoginTrkId <= 0) return;
  const reply = await callServer(
    ManageZorDevIdNew,
    {
      UserID: stored.read('WXUID'),
      OldZorDevID: stored.read('WXPushToken') || null,
      NewZorDevID: token,
      MobDevID: stored.read('WXDeviceRegID') ?? '',
      Environment: core.m_nEnvVal,
    },
    { failText: null },
  );
  if (!reply || reply.status === '0') return;
  stored.write('WXPushToken', token);
  await perform('cmn_OnMessageRecieved');
}
