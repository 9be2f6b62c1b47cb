/** The version check, the server's time and the upload limit. */
import { integer } from './fields.ts';
import { method } from './method.ts';

/** Each of the last three may be empty. */
export type VersionReply = readonly [
  valid: string,
  /** "1": this version is too old to go on. */
  mandatory?: string,
  current?: string,
  /** "0": the server is under maintenance. */
  running?: string,
];

export const ValidateAppVersionNew = method(
  'ValidateAppVersionNew',
  {
    /** 2 on an iPhone or iPad, else 1. */
    nAppId: integer(),
    nApkVersion: integer(),
  },
  { form: 'escaped', login: false, overlay: false },
).returnsTexts<VersionReply>();

/** The server's time as `dd/MM/yyyy HH:mm:ss`. */
export const GetServerDateTime = method(
  'GetServerDateTime',
  {},
  { form: 'empty', login: false, overlay: false },
).returnsTexts<readonly [now: string]>();

/** The same time, and the largest upload in megabytes. */
export const GetGlobalValues = method(
  'GetGlobalValues',
  {},
  { form: 'empty', login: false, overlay: false },
).returnsTexts<readonly [now: string, megabytes: string]>();
