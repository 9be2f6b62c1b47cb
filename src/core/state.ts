import type { Phone } from '../platform/phone.ts';

/** Where the app runs; sent to the server as the device type. */
export const Env = {
  Unknown: 0,
  PhoneBrowser: 1,
  AndroidApp: 2,
  Desktop: 3,
  IosApp: 4,
} as const;
export type Env = (typeof Env)[keyof typeof Env];

/** The same, with iOS tablets as a type of their own. */
export const EnvDetail = { ...Env, IosTablet: 6 } as const;
export type EnvDetail = (typeof EnvDetail)[keyof typeof EnvDetail];

/** The build's number, compared by the server with the current one. */
export const m_nApkVersion = 39;

/** The core's state for this run of the app. */
export const core = {
  m_nEnv: Env.Unknown as Env,
  m_nEnvVal: EnvDetail.Unknown as EnvDetail,
  m_nLoginTrkId: 0,
  m_strUserId: '',
  /** The server's date and time as "dd/MM/yyyy HH:mm:ss"; the app's today. */
  m_strServerDtTime: '',
  /** How many megabytes an uploaded picture may have. */
  m_nGlobalFileSize: 3,
  /** 1 once the version check was answered or a screen was asked for. */
  m_nIsAnyPageLoad: 0,
};

/** The phone that the app runs on; set before anything else runs. */
export let phone: Phone;

export function runOn(device: Phone): void {
  phone = device;
}

/** Whether this is the installed app, with the phone's own dialogs and services. */
export function isApp(): boolean {
  return core.m_nEnv === Env.AndroidApp || core.m_nEnv === Env.IosApp;
}
