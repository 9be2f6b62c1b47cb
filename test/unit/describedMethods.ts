/** All methods that src/api describes. */
import { readdirSync } from 'node:fs';
import { parse } from 'node:path';
import type { Method } from '../../src/api/method.ts';

const files = readdirSync('src/api').map((file) => parse(file).name);
const modules = await Promise.all(files.map((file): Promise<object> => import(`../../src/api/${file}.ts`)));

export const describedMethods = modules
  .flatMap((module): Partial<Method>[] => Object.values(module))
  .filter((value): value is Method => Boolean(value?.slots));
