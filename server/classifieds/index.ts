/** Classified posts. */
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

/**
 * The keys are shorthand, so the imports must keep the names Subsystem expects.
 */
export const classifieds: Subsystem = { tables, seed, methods };
