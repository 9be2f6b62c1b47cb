/** Names that are used already, but whose code is still to come. Each goes when it is registered. */
import type { Screen } from '../shell/view.ts';

type Coming<Args = undefined> = () => Promise<Screen<Args>>;

declare module '../shell/screens.ts' {
  interface Pages {
    'MEditProfile.htm': Coming;

    'MRecmdUsers.htm': Coming;
    'MMsgUrFollowers.htm': Coming;

    'MFriends.htm': Coming;
    'MUserFriends.htm': Coming;

    'MNotifications.htm': Coming;
    'MSystemNtfcns.htm': Coming;

    'MKVVideo.htm': Coming;
  }
}

declare module '../core/operations.ts' {
  interface Operations {
    KoviraAccountDeleteConfirm(): void;

    GetOthersShareFullProfessionalDetails(id: number): void;
    GetShareFullProfessionalDetails(): void;
    NvgteToProfileViewersScreen(): void;

    GetMyProfessionalContactDetails(): void;
  }
}
