/** Ratings, reviews and the replies to them. */

import { connections } from '../connections/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

export const reviews: Subsystem = { tables, seed, seedAfter: [connections], methods };
