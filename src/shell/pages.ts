/**
 * The names of all screens, as types. Each folder registers its screens and merges their types into `Pages`:
 *
 *     const pages = { 'MSBC.htm': () => import('./categories.ts').then(({ categories }) => categories) };
 *     registerScreens(pages);
 *     declare module '../shell/pages.ts' {
 *       interface Pages extends Registered<typeof pages> {}
 *     }
 */

// biome-ignore lint/suspicious/noEmptyInterface: every folder adds its own
export interface Pages {}

export type Page = keyof Pages;

/** What is reported as a visit: a screen, a part that has a page name of its own, or a page of the server. */
export type Visited = Page | 'MContactsForPros.htm' | ServerPage;

export type ServerPage = `${string}/${string}`;
