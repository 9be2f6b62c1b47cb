import type { Registered } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  // Clients, rewards, wall and support
  // Messages to clients
};

registerScreens(pages);

declare module '../shell/screens.ts' {
  interface Pages extends Registered<typeof pages> {}
}
