/** Names that are used already, but whose code is still to come. Each goes when it is registered. */
import type { ProInboxTabs } from '../notifications/inbox/proInbox.ts';
import type { Screen } from '../shell/view.ts';

type Coming<Args = undefined> = () => Promise<Screen<Args>>;

declare module '../shell/screens.ts' {
  interface Pages {
    'MEditProfile.htm': Coming;

    'MProfessionalCorners.htm': Coming;

    'MKVVideo.htm': Coming;
  }
}

declare module '../core/operations.ts' {
  interface Operations {
    /** Fills the professional's "Sent" tab: `tabs.load('sent', fragment, open)`. */
    GetProCornerHistory(tabs: ProInboxTabs): void;

    KoviraAccountDeleteConfirm(): void;
  }
}
