/** What is set off in this folder before any of its modules is needed. */
import { registerLazily } from '../core/operations.ts';

declare module '../core/operations.ts' {
  interface Operations extends Pick<typeof import('./permissions.ts'), 'cmn_checkAvailability'> {
    fnGetDateTime(force: boolean): Promise<void>;
    syncAllowedContacts(): Promise<void>;
    cmn_OnMessageRecieved(): void;
    GetUserProfessionType(): Promise<void>;
  }
}
registerLazily(['cmn_checkAvailability'], () => import('./permissions.ts'));
