/** Home addresses, business locations and the local maps service. */

import { account } from '../account/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { areaMethods } from './areas.ts';
import { locationMethods } from './locations.ts';
import { registerMaps } from './maps.ts';
import { methods } from './methods.ts';
import { pictureMethods, pictureUploads } from './pictures.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

/**
 * Homes and locations belong to users, so accounts are seeded first. The maps service answers
 * under its own HTTP routes, which is why it is registered apart from the methods.
 */
export const places: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods: [...methods, ...pictureMethods, ...locationMethods, ...areaMethods],
  uploads: pictureUploads,
  routes: registerMaps,
};
