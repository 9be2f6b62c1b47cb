import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  // Clients, rewards, wall and support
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

declare module '../shell/screens.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
