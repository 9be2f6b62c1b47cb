/** The inbox and the notification preferences. */

import { account } from '../account/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { announceNewConnections } from './alwaysOn.ts';
import { sendDailyCalendar } from './calendar.ts';
import { methods } from './methods.ts';
import { preferenceMethods } from './preferences.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

/**
 * Both pieces of due work record in the database when they last ran, so they can be called often:
 * they return early until the next day or week.
 */
export const notifications: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods: [...methods, ...preferenceMethods],
  dueWork: [sendDailyCalendar, announceNewConnections],
};
