/** Who follows, recommends and has viewed a professional. */

import { account } from '../account/index.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

export const connections: Subsystem = { tables, seed, seedAfter: [account], methods };
