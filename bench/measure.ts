/*
 * Slows a page's processor down, reduces repeated timings to one figure and prints the results in
 * aligned columns.
 */
import type { CDPSession, Page } from '@playwright/test';

/** CPU slowdown factor that approximates a cheap phone. */
const SLOWDOWN = 4;

export async function slowDown(page: Page): Promise<CDPSession> {
  const session = await page.context().newCDPSession(page);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  return session;
}

/**
 * For an even count this is the upper of the two middle values: [4, 1, 3, 2] gives 3. An empty
 * list gives 0.
 */
export function median(values: number[]): number {
  const sorted = values.toSorted((a, b) => a - b);
  return sorted[Math.floor(sorted.length / 2)] ?? 0;
}

export function print(label: string, value: string): void {
  process.stdout.write(`${label.padEnd(44)} ${value}\n`);
}
