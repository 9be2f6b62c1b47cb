/** Screen visits, push tokens and the FAQ page. */
import type { Subsystem } from '../subsystem.ts';
import { registerFaqs } from './faqs.ts';
import { methods } from './methods.ts';
import { tables } from './tables.ts';

export const shell: Subsystem = { tables, methods, routes: registerFaqs };
