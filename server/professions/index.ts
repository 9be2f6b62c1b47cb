/** Professions, and the categories and keywords by which professionals are found. */
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

export const professions: Subsystem = { tables, seed, methods };
