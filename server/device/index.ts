/** Phone books, and the friends that follow from them. */

import { account } from '../account/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

export const device: Subsystem = { tables, seed, seedAfter: [account], methods };
