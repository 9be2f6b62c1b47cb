/** A professional's profile card, opened as an overlay. */
import '../../screens/MFullDetails.css';
import {
  type FullProfileLocationRow,
  type FullProfileRow,
  Listing,
  GetFullProfessionalDetails as profileMethod,
} from '../../api/discovery.ts';
import type { RequestOf } from '../../api/method.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { show } from '../../core/markup.ts';
import { m_arrFullDetails } from '../../core/messages/discovery.ts';
import { type CallOptions, callServer } from '../../core/server.ts';
import { visibleSignal } from '../../core/signals.ts';
import { furtherLocations, locationPictures } from '../../places/businessLocations.ts';
import markup from '../../screens/MFullDetails.htm?raw';
import { HOME, openFrom, SEARCH_HOME } from '../../shell/navigation.ts';
import type { Page } from '../../shell/pages.ts';
import { closeOver, openOver, showpage } from '../../shell/screens.ts';
import { shell } from '../../shell/state.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { discovery } from '../state.ts';
import { reportDialog } from './report.ts';
import { profileCard } from './sections.ts';

/** The server's codes for the screen that opened the card. */
const Origin = {
  other: 0,
  references: 1,
  searchHome: 2,
  directConnects: 3,
  questions: 4,
  wall: 5,
  professionalsConnect: 6,
  followers: 7,
  friendsResults: 8,
  /** The professional's own view, which a sign-in opens. */
  signIn: 9,
  /** The same, opened by the professional. */
  professionalCorner: 10,
  viewers: 11,
  inbox: 12,
  recommenders: 13,
  classifieds: 14,
  categories: 15,
} as const;
/**
 * The union of the numbers above, 0 to 15. It shares its name with the constant, so `Origin` works
 * both as a type and as a value.
 */
type Origin = (typeof Origin)[keyof typeof Origin];

/**
 * Tells from the visible screen which code to send. A screen that isn't listed gives undefined,
 * which `loadCard` turns into `Origin.other`.
 */
const ORIGINS: Partial<Record<Page | '', Origin>> = {
  'MToviConnects.htm': Origin.references,
  'MNewLanding.htm': Origin.searchHome,
  'MProfessionalContacts.htm': Origin.directConnects,
  'MBlogInfo.htm': Origin.wall,
  'MProfessionalsConnect.htm': Origin.professionalsConnect,
  'MFandF.htm': Origin.followers,
  'MFriendsResults.htm': Origin.friendsResults,
  'MProfUserDetails.htm': Origin.signIn,
  'MProLanding.htm': Origin.professionalCorner,
  'MProfessionalViewers.htm': Origin.viewers,
  'MRequestForService.htm': Origin.questions,
  'MNotifications.htm': Origin.inbox,
  'MRecmdUsers.htm': Origin.recommenders,
  'MQandR.htm': Origin.classifieds,
  'MSBC.htm': Origin.categories,
};

interface CardData {
  row: FullProfileRow;
  /**
   * Absent when the reply has no location row; the card then opens without a main location.
   */
  location?: FullProfileLocationRow;
  origin: Origin;
}

/** Loads and opens a professional's card, unless the user left the list before the reply arrived. */
export async function GetFullProfessionalDetails(
  PrfsnlUserId: number,
  ProfessionType = 0,
  TableType: Listing | 0 = 0,
  subPage = '',
): Promise<void> {
  // Both an omitted listing and an explicit 0 mean a registered professional, since `||` replaces
  // either.
  const request = { PrfsnlUserId, ProfessionType, TableType: TableType || Listing.registered };
  const card = await loadCard(request, subPage, { signal: visibleSignal(), tellsFailure: true });
  if (card) openOver('MFullDetails.htm', card);
}

/** What the card shows, as the visible screen asks for it; undefined if it didn't load. */
export async function loadCard(
  request: Omit<RequestOf<typeof profileMethod>, 'Mode'>,
  subPage: string,
  options: CallOptions,
): Promise<CardData | undefined> {
  // Must be read before the card opens, while the current page is still the screen that asked for
  // it.
  const origin = ORIGINS[shell.m_strCurrPage] ?? Origin.other;
  // Shared with other screens, and set before the request, so it changes even when the card then
  // fails to load.
  discovery.m_nFullDtlsLoadedFrom = origin;
  ManageScreenNavigations('MFullDetails.htm', origin === Origin.friendsResults ? 'FandF' : subPage);
  const reply = await callServer(profileMethod, { ...request, Mode: origin }, options);
  if (!reply) return undefined;
  // Takes the first row of each table. An empty table gives undefined for its row, not an error.
  const {
    Table: [row],
    Table1: [location],
  } = reply.card;
  // This message is for a reply without a profile. A call without a reply has already returned
  // above, and `options` decide what is told then.
  if (!row) ZNAlert(m_arrFullDetails.NoDataFound);
  return row && { row, location, origin };
}

export const card: Screen<CardData> = { markup, open };

function open(view: View, { row, location, origin }: CardData): Behaviour {
  // Both ways lead to the professional's own card, but they differ further down: after a sign-in
  // there is no back button, and leaving goes to `HOME`.
  const isOwnView = origin === Origin.signIn || origin === Origin.professionalCorner;
  // 0 stands for no location, and `start` then leaves the photos unopened.
  const mainLocation = location?.ULI ?? 0;
  show(view.find('#divFullDetails'), profileCard(row, location, isOwnView));
  // The markup holds a help text for each audience, and the one for the other audience is taken
  // out.
  view.find(`[data-help][data-for=${isOwnView ? 'others' : 'owner'}]`).remove();
  if (isOwnView) {
    view.find('#divHeaderTitle').textContent = 'How your profile appears to users';
    view.find('.bar .back').hidden = origin === Origin.signIn;
    view.find('#divICD').hidden = true;
    view.find('#divFromReg').hidden = false;
    stopDialling(view);
  }

  const photos = locationPictures(view.find('#divPhotosHdr'), view, mainLocation);
  const owner = { userId: row.UI, listing: row.TT, mainLocation };
  // Further locations arrive after the links were disabled above and bring links of their own, so
  // the own view has to disable them again.
  const others = furtherLocations(view.find('.further-locations'), view, owner, () => {
    if (isOwnView) stopDialling(view);
  });

  /** Leaves the own view, by "Confirm" or "Edit". */
  function NvgtFromProfUserDetails(answer: 'confirm' | 'edit'): Promise<void> {
    // The own view ends here, so the shared origin mustn't go on naming it.
    discovery.m_nFullDtlsLoadedFrom = Origin.other;
    // Confirming after a sign-in goes to `HOME`; confirming from the professional corner goes to
    // `SEARCH_HOME`.
    if (answer === 'confirm') return showpage(origin === Origin.signIn ? HOME : SEARCH_HOME);
    return openFrom(SEARCH_HOME, 'MEditProfile.htm');
  }

  return {
    // Without a main location the first entry is plain `false`, which `Promise.all` accepts as
    // already settled.
    start: () => Promise.all([mainLocation > 0 && photos.open(), others.open()]),
    taps: { NvgtFromProfUserDetails, ...reportDialog(view, row.UI) },
    // After a sign-in, closing would uncover the screen beneath, which serves only for a card that
    // didn't load. So the way back leads to `HOME` instead.
    back: () => (origin === Origin.signIn ? showpage(HOME) : closeOver()),
  };
}

/** Disables the phone links in the user's own card. */
function stopDialling(view: View): void {
  // Takes the target from each `a` in the view, not just phone numbers, so any other link added to
  // the card stops working in the own view as well.
  for (const link of view.root.querySelectorAll('a')) link.removeAttribute('href');
}
