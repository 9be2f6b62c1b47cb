/** `npm test`: types, lint, unit tests, then the built app in a browser. */
import { install, run } from './install.mjs';

install();
// Imported late: its dependencies exist only after the install.
const { findChromium } = await import('./chromium.mjs');
run('npm run check --silent');
run('npx vitest run');
run('npm run build --silent');
process.env.CHROMIUM = findChromium();
run('npx playwright test --reporter=list,./test/browser/screenCoverage.ts');
