import { Capacitor } from '@capacitor/core';

export const isAndroid = Capacitor.getPlatform() === 'android';

/** For calls that nobody waits for, and whose failure the user can do nothing about. */
export function ignoreFailure(call: Promise<unknown>): void {
  call.catch((failure) => console.warn(failure));
}

/** The code with which a plugin rejected a call. */
export function codeOf(failure: unknown): string | undefined {
  return (failure as { code?: string } | undefined)?.code;
}
