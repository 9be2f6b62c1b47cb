/** The version check, the time, the limits, and the answers kept for second attempts. */
import { forgetOldAnswers, tables } from '../attempts.ts';
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';

export const core: Subsystem = { tables, methods, runDueWork: forgetOldAnswers };
