/** Users, sign-in, profiles and business listings. */

import { professions } from '../professions/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { numberChangeMethods } from './numberChange.ts';
import { pictureMethods, pictureUploads } from './picture.ts';
import { profileMethods } from './profile.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

/**
 * Joins the tables, seed, handlers and picture uploads of the neighbouring modules into one
 * object. `seedAfter` names professions, since users refer to them by id.
 */
export const account: Subsystem = {
  tables,
  seed,
  seedAfter: [professions],
  methods: [...methods, ...pictureMethods, ...profileMethods, ...numberChangeMethods],
  uploads: pictureUploads,
};
