import { registerLazily } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<
        typeof import('./professionalsCount.ts'),
        'GetProfsConnectedCount' | 'GetLnchProfsConnectedCount'
      >,
      Pick<typeof import('./card/card.ts'), 'GetFullProfessionalDetails'>,
      Pick<typeof import('./card/ownView.ts'), 'ValidateProfUserDetailsPage' | 'GetUserViewOfYourProfile'>,
      Pick<typeof import('./favourite.ts'), 'ManagePreferredProviders'>,
      Pick<
        typeof import('./recommendersPopup.ts'),
        'GetPreferredByDetails' | 'GetPreferredByDetailsForCall'
      > {}
}
registerLazily(
  ['GetProfsConnectedCount', 'GetLnchProfsConnectedCount'],
  () => import('./professionalsCount.ts'),
);
registerLazily(['GetFullProfessionalDetails'], () => import('./card/card.ts'));
registerLazily(
  ['ValidateProfUserDetailsPage', 'GetUserViewOfYourProfile'],
  () => import('./card/ownView.ts'),
);
registerLazily(['ManagePreferredProviders'], () => import('./favourite.ts'));
registerLazily(
  ['GetPreferredByDetails', 'GetPreferredByDetailsForCall'],
  () => import('./recommendersPopup.ts'),
);

registerScreens({
  'MNewLanding.htm': () => import('./searchHome/searchHome.ts').then(({ searchHome }) => searchHome),
  'MSBC.htm': () => import('./categories/categories.ts').then(({ categories }) => categories),
  'MFullDetails.htm': () => import('./card/card.ts').then(({ card }) => card),
  'MProfUserDetails.htm': () => import('./card/ownView.ts').then(({ ownView }) => ownView),
});
