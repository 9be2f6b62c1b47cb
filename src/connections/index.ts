/*
 * Ties the names of pages and operations to the modules that hold them, and registers both as soon
 * as it is imported. Each page has a function with its own `import()`, so its module is loaded
 * when that function is called and not at the start. The types at the end are derived from the
 * same two tables.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

/**
 * The keys are the names that `showpage` and `openOver` are given, such as "MFriendsResults.htm".
 * Each function picks the one screen out of its module.
 */
const pages = {
  'MProLanding.htm': () => import('./dashboards.ts').then(({ professionalCorner }) => professionalCorner),
  'MUserLanding.htm': () => import('./dashboards.ts').then(({ ownProfile }) => ownProfile),
  'MRecmdUsers.htm': () => import('./recommenders/recommenders.ts').then(({ recommenders }) => recommenders),
  'MMsgUrFollowers.htm': () =>
    import('./recommenders/messages.ts').then(({ messageRecommenders }) => messageRecommenders),
  'MProfessionalViewers.htm': () => import('./recommenders/viewers.ts').then(({ viewers }) => viewers),
  'MInvites.htm': () => import('./invitations/inviteFriends.ts').then(({ inviteFriends }) => inviteFriends),
  'MAskFriends.htm': () => import('./invitations/askFriends.ts').then(({ askFriends }) => askFriends),
  'MProfessionalContacts.htm': () =>
    import('./direct/directConnects.ts').then(({ directConnects }) => directConnects),
  'MFriends.htm': () => import('./friends/searchByFriends.ts').then(({ searchByFriends }) => searchByFriends),
  'MFriendsResults.htm': () =>
    import('./friends/friendsProfessionals.ts').then(({ friendsProfessionals }) => friendsProfessionals),
  'MUserFriends.htm': () =>
    import('./friends/visibility.ts').then(({ friendsVisibility }) => friendsVisibility),
  'MFandF.htm': () =>
    import('./friends/friendsAndFollowers.ts').then(({ friendsAndFollowers }) => friendsAndFollowers),
  'MProfessionalsConnect.htm': () =>
    import('./friends/professionalsConnect.ts').then(({ professionalsConnect }) => professionalsConnect),
};
/**
 * The names have to match the exports of the module beside them. A tap can then use such a name,
 * as the friends list does with `NavigateToFrndRsltsScreen`, without importing that module.
 */
const operations = {
  ...lazily(() => import('./direct/directConnects.ts'), 'GetMyProfessionalContactDetails'),
  ...lazily(() => import('./friends/friendsProfessionals.ts'), 'NavigateToFrndRsltsScreen'),
  ...lazily(() => import('./recommenders/viewers.ts'), 'NvgteToProfileViewersScreen'),
  ...lazily(() => import('./invitations/openers.ts'), 'fnLoadInvitePage', 'fnLoadNonFollowersList'),
};

registerScreens(pages);
register(operations);

/**
 * A page added to `pages` becomes part of `Pages` without a second edit.
 */
declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
