import { registerLazily } from '../core/operations.ts';
import { registerScreens } from '../shell/screens.ts';

registerScreens({
  'MCurrLocation.htm': () => import('./picker.ts').then(({ picker }) => picker),
  'HomeLocation.htm': () => import('./homeLocation.ts').then(({ homeLocation }) => homeLocation),
});
registerLazily(['choosePlace'], () => import('./places.ts'));
registerLazily(['GetUserProfessionType'], () => import('./professions.ts'));
registerLazily(['cmn_GetUsrHomeEPAddress'], () => import('./homeLocation.ts'));

declare module '../core/operations.ts' {
  interface Operations
    extends Pick<typeof import('./places.ts'), 'choosePlace'>,
      Pick<typeof import('./professions.ts'), 'GetUserProfessionType'>,
      Pick<typeof import('./homeLocation.ts'), 'cmn_GetUsrHomeEPAddress'> {}
}
