/** What the shell sets off in this folder before any of its modules is needed. */
export interface AvailabilityOptions {
  /** Answers from what is known, without asking the user. */
  silently?: boolean;
}

declare module '../core/operations.ts' {
  interface Operations {
    cmn_checkAvailability(what: 'contacts' | 'location', options?: AvailabilityOptions): Promise<boolean>;
    fnGetDateTime(force: boolean): Promise<void>;
    syncAllowedContacts(): Promise<void>;
    cmn_OnMessageRecieved(): void;
    GetUserProfessionType(): Promise<void>;
  }
}
