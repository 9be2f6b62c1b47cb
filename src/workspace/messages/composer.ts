import type { Behaviour, View } from '../../shell/view.ts';
import type { Recipients } from './recipients.ts';

/** A pane of the hub in which a message is written or recorded. */
export interface Composer {
  markup: string;
  open(
    pane: View,
    recipients: Recipients,
  ): Behaviour & {
    /** Checks and sends the message, and returns whether it was saved. The user has been told either way. */
    send(): Promise<boolean>;
    /** Lays the list of the messages of its kind over the composer. */
    openHistory(): unknown;
  };
}
