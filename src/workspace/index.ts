/*
 * Makes the workspace's screens and one of its operations known to the shell without loading their
 * code. Importing this module is enough: it registers both tables as a side effect, so it has to
 * run before anything opens one of these pages by name. A screen's module is fetched when its
 * loader is called. The declarations at the end derive types from the same tables.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

/**
 * Each loader picks one named export, the screen itself. The two history pages share a module,
 * which is evaluated only once.
 */
const pages = {
  // Clients, rewards, wall and support
  'MClientInfo.htm': () => import('./clients/list.ts').then(({ clientList }) => clientList),
  'MAddClient.htm': () => import('./clients/form.ts').then(({ clientForm }) => clientForm),
  'MAddClientMbl.htm': () =>
    import('./clients/fromContacts.ts').then(({ clientsFromContacts }) => clientsFromContacts),
  'MPhoneContacts.htm': () => import('./clients/phoneContacts.ts').then(({ phoneContacts }) => phoneContacts),
  'MRewards.htm': () => import('./rewards/rewards.ts').then(({ rewards }) => rewards),
  'MBlogInfo.htm': () => import('./wall/wall.ts').then(({ wall }) => wall),
  'MAddBlog.htm': () => import('./wall/editor.ts').then(({ postEditor }) => postEditor),
  'MSupport.htm': () => import('./support/support.ts').then(({ support }) => support),
  'MKVVideo.htm': () => import('./support/video.ts').then(({ video }) => video),
  'MProfBenefits.htm': () => import('./support/benefits.ts').then(({ benefits }) => benefits),
  // Messages to clients
  'MProfessionalCorners.htm': () => import('./messages/hub.ts').then(({ hub }) => hub),
  'MContacts.htm': () => import('./messages/clientPicker.ts').then(({ clientPicker }) => clientPicker),
  'MFreeTextHistory.htm': () => import('./messages/histories.ts').then(({ textHistory }) => textHistory),
  'MMediaHistory.htm': () => import('./messages/histories.ts').then(({ audioHistory }) => audioHistory),
};
const operations = {
  ...lazily(() => import('./messages/sent.ts'), 'GetProCornerHistory'),
};

registerScreens(pages);
register(operations);

/**
 * Adds the table's keys to the known page names, so a new entry above needs no second list.
 */
declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
