/*
 * Answers the version check, the clock and the picture limit from constants and the call's time,
 * without touching the database.
 */
import { GetGlobalValues, GetServerDateTime, ValidateAppVersionNew } from '../../src/api/core.ts';
import { dateTime } from '../dates.ts';
import { type Handler, handle } from '../method.ts';
import { UPLOAD_LIMIT } from '../uploads/receive.ts';

const CURRENT_VERSION = 39;
const OLDEST_VERSION = 39;

export const methods: Handler[] = [
  handle(ValidateAppVersionNew, ({ nApkVersion }) => {
    // Version 38 gives 1 and version 39 gives 0.
    const mandatory = nApkVersion < OLDEST_VERSION ? 1 : 0;
    return { mandatory, current: CURRENT_VERSION, running: 1 };
  }),
  handle(GetServerDateTime, (_request, { now }) => ({ status: dateTime(now) })),
  handle(GetGlobalValues, (_request, { now }) => ({
    status: dateTime(now),
    megabytes: UPLOAD_LIMIT.picture,
  })),
];
