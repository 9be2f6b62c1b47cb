/** Home addresses, business locations and the local maps service. */

import { account } from '../account/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { registerMaps } from './maps.ts';
import { methods } from './methods.ts';
import { pictureMethods, pictureUploads } from './pictures.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

export const places: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods: [...methods, ...pictureMethods],
  uploads: pictureUploads,
  routes: registerMaps,
};
