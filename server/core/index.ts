/** The version check, the time and the limits. */
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';

export const core: Subsystem = { methods };
