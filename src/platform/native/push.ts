import { registerPlugin } from '@capacitor/core';
import type { FirebaseMessagingPlugin, Notification } from '@capacitor-firebase/messaging';
import { Badge } from '@capawesome/capacitor-badge';
import type { PushMessage, PushService } from '../phone.ts';
import { ignoreFailure } from './bridge.ts';

// Registered by name: the package's own script needs the Firebase web SDK, which the app has no use for.
const Messaging = registerPlugin<FirebaseMessagingPlugin>('FirebaseMessaging');

export const push: PushService = {
  isAllowed: async () => (await Messaging.checkPermissions()).receive === 'granted',
  requestPermission: async () => (await Messaging.requestPermissions()).receive === 'granted',
  // Rejects in a build without a push configuration.
  token: async () => (await Messaging.getToken()).token,
  // The plugin keeps a message until there is a listener, so the tap that started the app arrives too.
  onMessage(handler) {
    const deliver = ({ data }: Notification, tap: boolean) => handler({ ...(data as PushMessage), tap });
    Messaging.addListener('notificationReceived', ({ notification }) => deliver(notification, false));
    Messaging.addListener('notificationActionPerformed', ({ notification }) => deliver(notification, true));
  },
  badge: async () => (await Badge.get()).count,
  setBadge: (count) => ignoreFailure(setBadge(count)),
};

/** Without the check, iOS would use its only notification prompt to ask for badges alone. */
async function setBadge(count: number): Promise<void> {
  if ((await Badge.checkPermissions()).display === 'granted') await Badge.set({ count });
}
