/** Users, sign-in and business listings. */

import { professions } from '../professions/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { pictureMethods, pictureUploads } from './picture.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

export const account: Subsystem = {
  tables,
  seed,
  seedAfter: [professions],
  methods: [...methods, ...pictureMethods],
  uploads: pictureUploads,
};
