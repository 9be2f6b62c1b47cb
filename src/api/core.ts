/** The version check, the server's time and the upload limit. */
import { integer } from './fields.ts';
import { method } from './method.ts';
import { numberOr, whole } from './replies.ts';

export const ValidateAppVersionNew = method(
  'ValidateAppVersionNew',
  {
    /** 2 on an iPhone or iPad, else 1. */
    nAppId: integer(),
    nApkVersion: integer(),
  },
  { form: 'escaped', login: false, overlay: false },
).returns({
  /** 1: this version is too old to go on. */
  mandatory: whole,
  current: whole,
  /** 0: the server is under maintenance. */
  running: numberOr(1),
});

/** The reply has the server's time in place of the status, as `dd/MM/yyyy HH:mm:ss`. */
export const GetServerDateTime = method(
  'GetServerDateTime',
  {},
  { form: 'empty', login: false, overlay: false },
).returns();

/** The same, with the largest upload in megabytes. */
export const GetGlobalValues = method(
  'GetGlobalValues',
  {},
  { form: 'empty', login: false, overlay: false },
).returns({ megabytes: whole });
