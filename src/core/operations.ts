/**
 * Operations by name. Markup names what a tap runs, and a lower folder sets off what an upper one does, without
 * importing it. Each folder declares its own by merging them into this interface:
 *
 *     declare module './operations.ts' {
 *       interface Operations { showpage: typeof showpage }
 *     }
 */
// biome-ignore lint/suspicious/noEmptyInterface: every folder adds its own
export interface Operations {}

type Name = keyof Operations;
export type Operation = (...given: never[]) => unknown;
type Given<N extends Name> = Operations[N] extends (...given: infer G) => unknown ? G : never;
type Result<N extends Name> = Operations[N] extends (...given: never[]) => infer R
  ? Awaited<R> | Promise<Awaited<R>>
  : never;

const operations = new Map<string, Operation>();

export function register(these: Partial<Operations>): void {
  for (const [name, operation] of Object.entries(these)) operations.set(name, operation as Operation);
}

/**
 * Operations whose module is fetched when the first of them is needed. While it can't be had they do nothing, so that
 * whoever set one off goes on.
 */
export function registerLazily<N extends Name>(names: N[], load: () => Promise<Pick<Operations, N>>): void {
  for (const name of names) {
    operations.set(name, async (...given: never[]) => {
      const these = await load().catch(() => undefined);
      return (these?.[name] as Operation | undefined)?.(...given);
    });
  }
}

/** Runs an operation. One that no folder provides does nothing. */
export function perform<N extends Name>(name: N, ...given: Given<N>): Result<N> | undefined {
  return operations.get(name)?.(...(given as unknown as never[])) as Result<N> | undefined;
}

export function operationNamed(name: string): Operation | undefined {
  return operations.get(name);
}
