import { phone } from './state.ts';
import { stored } from './store.ts';

/** Whether the phone has a connection now. A kind of network that it can't name counts as one. */
export function HasInternetConnection(): boolean {
  const type = phone.connectionType();
  return type ? type !== 'none' && type !== '0' : phone.isOnline();
}

/** Stores whether there was a connection when the current screen started. */
export function manageOnLineMode(online: boolean): void {
  stored.write('WxOnLineMode', online ? '1' : '0');
}

export function isOnLineMode(): boolean {
  return stored.read('WxOnLineMode') === '1';
}
