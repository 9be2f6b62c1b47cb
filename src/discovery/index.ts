import { registerLazily } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<
        typeof import('./professionalsCount.ts'),
        'GetProfsConnectedCount' | 'GetLnchProfsConnectedCount'
      >,
      Pick<typeof import('./card.ts'), 'GetFullProfessionalDetails'>,
      Pick<typeof import('./cardOfOneself.ts'), 'ValidateProfUserDetailsPage' | 'GetUserViewOfYourProfile'>,
      Pick<typeof import('./cardFavourite.ts'), 'ManagePreferredProviders'>,
      Pick<
        typeof import('./cardRecommenders.ts'),
        'GetPreferredByDetails' | 'GetPreferredByDetailsForCall'
      > {}
}
registerLazily(
  ['GetProfsConnectedCount', 'GetLnchProfsConnectedCount'],
  () => import('./professionalsCount.ts'),
);
registerLazily(['GetFullProfessionalDetails'], () => import('./card.ts'));
registerLazily(
  ['ValidateProfUserDetailsPage', 'GetUserViewOfYourProfile'],
  () => import('./cardOfOneself.ts'),
);
registerLazily(['ManagePreferredProviders'], () => import('./cardFavourite.ts'));
registerLazily(
  ['GetPreferredByDetails', 'GetPreferredByDetailsForCall'],
  () => import('./cardRecommenders.ts'),
);

registerScreens({
  'MNewLanding.htm': () => import('./home.ts').then(({ searchHome }) => searchHome),
  'MSBC.htm': () => import('./categories.ts').then(({ categories }) => categories),
  'MFullDetails.htm': () => import('./card.ts').then(({ card }) => card),
  'MProfUserDetails.htm': () => import('./cardOfOneself.ts').then(({ ownView }) => ownView),
});
