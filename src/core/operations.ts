/**
 * Operations by name: what markup runs on a tap, and how a lower folder calls an upper one without importing it.
 * Each folder registers its own and merges their types into `Operations`:
 *
 *     const operations = { ...lazily(() => import('./bell.ts'), 'NvgteToNtfcnsScreen') };
 *     register(operations);
 *     declare module './operations.ts' {
 *       interface Operations extends Registered<typeof operations> {}
 *     }
 */
import { LoadFailure } from './loading.ts';

// biome-ignore lint/suspicious/noEmptyInterface: every folder adds its own
export interface Operations {}

/** An interface can extend a named type only. */
export type Registered<These> = These;

export type Operation = (...args: never[]) => unknown;
export type ArgumentsOf<Run> = Run extends (...args: infer Args) => unknown ? Args : never;
type ResultOf<Run> = Run extends (...args: never[]) => infer Result ? Awaited<Result> : never;

const operations = new Map<string, Operation>();

export function register(these: Partial<Operations>): void {
  for (const [name, operation] of Object.entries(these)) operations.set(name, operation as Operation);
}

/** Exports of a module that loads when the first of them is called. */
export function lazily<Module, Name extends keyof Module>(
  load: () => Promise<Module>,
  ...names: Name[]
): Pick<Module, Name> {
  const run = async (name: Name, args: never[]) => {
    const module = await load().catch((cause) => Promise.reject(new LoadFailure(String(name), { cause })));
    return (module[name] as Operation)(...args);
  };
  const entries = names.map((name) => [name, (...args: never[]) => run(name, args)]);
  return Object.fromEntries(entries);
}

/** Calls an operation of an upper folder. If its code doesn't load, the caller goes on without it. */
export async function perform<Name extends keyof Operations>(
  name: Name,
  ...args: ArgumentsOf<Operations[Name]>
): Promise<ResultOf<Operations[Name]> | undefined> {
  try {
    return (await operationNamed(name)(...(args as never[]))) as ResultOf<Operations[Name]>;
  } catch (failure) {
    if (failure instanceof LoadFailure) return undefined;
    throw failure;
  }
}

export function operationNamed(name: string): Operation {
  const operation = operations.get(name);
  if (!operation) throw new Error(`There is no operation ${name}`);
  return operation;
}
