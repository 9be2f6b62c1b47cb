/** The version check, the time, the limits, and the memory of what was saved last. */
import { forgetOldSaves, tables } from '../repeats.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';

export const core: Subsystem = { tables, methods, runDueWork: forgetOldSaves };
