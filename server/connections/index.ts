/** Who follows, recommends and has viewed a professional. */

import { account } from '../account/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { directConnects } from './directConnects.ts';
import { friends } from './friends.ts';
import { invitations } from './invitations.ts';
import { methods } from './methods.ts';
import { references } from './references.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

/**
 * Joins the handler lists of five modules into one subsystem. The account's seed goes first
 * because connections refer to users by id, on both sides.
 */
export const connections: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods: [...methods, ...directConnects, ...friends, ...invitations, ...references],
};
