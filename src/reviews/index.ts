import { lazily, type Registered, register } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

const pages = {
  'MProviderReviews.htm': () => import('./providerReviews.ts').then(({ providerReviews }) => providerReviews),
  'MReplyReviews.htm': () => import('./received.ts').then(({ receivedReviews }) => receivedReviews),
};
const operations = {
  ...lazily(() => import('./providerReviews.ts'), 'GetReviewInfo'),
};

registerScreens(pages);
register(operations);

declare module '../shell/pages.ts' {
  interface Pages extends Registered<typeof pages> {}
}
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
