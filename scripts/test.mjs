/** `npm test`: types, lint, unit tests, then the built app in a browser. */
import { install, run } from './install.mjs';

install();
run('npm run check --silent');
run('npx vitest run');
run('npm run build --silent');
run('npx playwright test --reporter=list,./test/browser/screenCoverage.ts');
