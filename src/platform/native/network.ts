import { type ConnectionStatus, Network } from '@capacitor/network';

type Change = 'online' | 'offline';

interface WatchedNetwork {
  /** Undefined if the system didn't say. */
  type(): string | undefined;
  on(change: Change, handler: () => void): void;
}

export async function watchNetwork(): Promise<WatchedNetwork> {
  const changes = new EventTarget();
  let type: string | undefined;
  Network.addListener('networkStatusChange', (status) => {
    const wasOffline = type === 'none';
    type = typeOf(status);
    // The system also reports a switch from one network to another.
    if (wasOffline !== (type === 'none')) changes.dispatchEvent(new Event(wasOffline ? 'online' : 'offline'));
  });
  const first = await Network.getStatus().then(typeOf, () => undefined);
  // A change that arrived meanwhile is newer.
  type ??= first;
  return { type: () => type, on: (change, handler) => changes.addEventListener(change, () => handler()) };
}

/** Android also names the type of a network that doesn't reach the internet. */
function typeOf({ connected, connectionType }: ConnectionStatus): string {
  return connected ? connectionType : 'none';
}
