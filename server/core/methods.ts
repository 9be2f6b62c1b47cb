import { GetGlobalValues, GetServerDateTime, ValidateAppVersionNew } from '../../src/api/core.ts';
import { dateTime } from '../dates.ts';
import { type Handler, handle } from '../method.ts';
import { UPLOAD_LIMIT } from '../uploads/receive.ts';

const CURRENT_VERSION = 39;
const OLDEST_VERSION = 39;

export const methods: Handler[] = [
  handle(ValidateAppVersionNew, ({ nApkVersion }) => {
    const tooOld = nApkVersion < OLDEST_VERSION;
    return ['1', tooOld ? '1' : '0', String(CURRENT_VERSION), '1'];
  }),
  handle(GetServerDateTime, (_request, { now }) => [dateTime(now)]),
  handle(GetGlobalValues, (_request, { now }) => [dateTime(now), String(UPLOAD_LIMIT.picture)]),
];
