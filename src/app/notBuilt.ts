/** Names that are used already, but whose code is still to come. Each goes when it is registered. */
import type { Screen } from '../shell/view.ts';

type Coming<Args = undefined> = () => Promise<Screen<Args>>;

declare module '../shell/screens.ts' {
  interface Pages {}
}

declare module '../core/operations.ts' {
  interface Operations {}
}
