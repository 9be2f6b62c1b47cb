import { ZNAlert } from '../core/dialogs.ts';
import { core, Env, phone } from '../core/state.ts';

let m_strAppVersionName = '';

/** The version name of the installed Android app; empty anywhere else. */
export async function GetMobAppVersionName(): Promise<string> {
  if (core.m_nEnv !== Env.AndroidApp || !phone.device) return '';
  try {
    m_strAppVersionName = await phone.device.versionName();
  } catch (failure) {
    ZNAlert(`Error:${(failure as Partial<Error> | undefined)?.message ?? failure}`);
  }
  return m_strAppVersionName;
}
