import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MProLanding.htm': () => import('./dashboards.ts').then(({ professionalCorner }) => professionalCorner),
  'MUserLanding.htm': () => import('./dashboards.ts').then(({ ownProfile }) => ownProfile),
  'MInvites.htm': () => import('./invitations/inviteFriends.ts').then(({ inviteFriends }) => inviteFriends),
  'MAskFriends.htm': () => import('./invitations/askFriends.ts').then(({ askFriends }) => askFriends),
};
const operations = {
  ...lazily(() => import('./invitations/openers.ts'), 'fnLoadInvitePage', 'fnLoadNonFollowersList'),
};

registerScreens(pages);
register(operations);

declare module '../shell/screens.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
