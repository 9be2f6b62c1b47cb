/** Search, the profile card and reports of wrong details. */
import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { tables } from './tables.ts';

export const discovery: Subsystem = { tables, methods };
