/*
 * Running this module once wires the shell into the app: it adds the shared dialogs, then
 * registers a screen and the operations by name.
 */
import { lazily, type Registered, register } from '../core/operations.ts';
import { DefineBckbtnforHome } from './back.ts';
import { cmn_launchApplication, followFooter, openFrom, openFromHere, openWebLink } from './navigation.ts';
import { addPopups } from './popups.ts';
import { registerScreens } from './screens.ts';

/**
 * The loader runs at each opening, so `fetchFaqs` is called again every time.
 */
const pages = {
  'MFAQs.htm': () => import('./faqs.ts').then(({ fetchFaqs }) => fetchFaqs()),
};
const operations = {
  openFrom,
  openFromHere,
  followFooter,
  DefineBckbtnforHome,
  cmn_launchApplication,
  openWebLink,
  ...lazily(() => import('./help.ts'), 'HelpFunction'),
};

addPopups();
registerScreens(pages);
register(operations);

/**
 * Keeps `Page` in step with `pages`, whose names `loaderOf` looks up.
 */
declare module './pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
