/*
 * Makes this folder's screens and operations known to the shell without importing their modules up
 * front: each page is a function that imports its module when called.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MNotifications.htm': () => import('./inbox/inbox.ts').then(({ inbox }) => inbox),
  'MProNotifications.htm': () => import('./inbox/proInbox.ts').then(({ proInbox }) => proInbox),
  'MSystemNtfcns.htm': () => import('./preferences/preferences.ts').then(({ preferences }) => preferences),
  'MRequestForService.htm': () => import('./questions/questions.ts').then(({ questions }) => questions),
  'MProfessionalTypes.htm': () => import('./questions/typePicker.ts').then(({ typePicker }) => typePicker),
};
const operations = {
  ...lazily(() => import('./bell.ts'), 'NvgteToNtfcnsScreen', 'fnNotificationNavigation', 'paintBell'),
};

registerScreens(pages);
register(operations);

/**
 * The declarations merge into the shared interfaces, so page names and their types follow from the
 * object above and need no second list.
 */
declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
