import { registerScreens } from '../shell/screens.ts';

const dashboards = () => import('./dashboards.ts');

registerScreens({
  'MProLanding.htm': () => dashboards().then(({ professionalCorner }) => professionalCorner),
  'MUserLanding.htm': () => dashboards().then(({ ownProfile }) => ownProfile),
});
