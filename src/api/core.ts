/** What the app asks before and beside everything else: its version, the time, the limits. */
import { method } from './method.ts';

export interface VersionRequest {
  /** 2 on an iPhone or iPad, else 1. */
  nAppId: number;
  nApkVersion: number;
}

/** Each of the last three may be empty. */
export type VersionReply = readonly [
  valid: string,
  /** "1": this version is too old to go on. */
  mandatory?: string,
  current?: string,
  /** "0": the server is under maintenance. */
  running?: string,
];

export const ValidateAppVersionNew = method<VersionRequest, VersionReply>(
  'ValidateAppVersionNew',
  ['nAppId', 'nApkVersion'],
  { form: 'escaped', login: false, overlay: false },
);

/** The server's time as `dd/MM/yyyy HH:mm:ss`. */
export const GetServerDateTime = method<object, readonly [now: string]>('GetServerDateTime', [], {
  form: 'empty',
  login: false,
  overlay: false,
});

/** The same time, and the largest upload in megabytes. */
export const GetGlobalValues = method<object, readonly [now: string, megabytes: string]>(
  'GetGlobalValues',
  [],
  { form: 'empty', login: false, overlay: false },
);
