/** Leaving the app from within. */
import { phone } from './state.ts';

/** Only Android lets an app close itself. */
export function canCloseApp(): boolean {
  return phone.device?.exit !== undefined;
}

/** What back does on the first screens. A browser has no app to leave: it returns to the page before. */
export function leaveApp(how: 'minimise' | 'exit'): void {
  phone.device?.[how]?.();
  phone.leavePage?.();
}
