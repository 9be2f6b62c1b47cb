/** `npm run phone`: builds the app for `VITE_SERVER`, and creates or updates the Android and iOS projects. */
import { copyFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { installPackages, run } from './install.mjs';
import * as android from './phone/android.mjs';
import * as ios from './phone/ios.mjs';
import { pluginsFor, swiftPackages } from './phone/plugins.mjs';

function stop(reason) {
  console.error(reason);
  process.exit(1);
}

if (Number.parseInt(process.versions.node, 10) < 22) stop('The phone projects need Node.js 22 or newer.');
if (existsSync('.env')) process.loadEnvFile();
// The phones' web views refuse plain HTTP.
if (!/^https:\/\/\w/.test(process.env.VITE_SERVER ?? '')) {
  stop('Set VITE_SERVER to the HTTPS address of the server, such as https://kovira.example/Kovira.');
}

const projects = { android, ios };
const wantsReports = process.env.VITE_USAGE_REPORTS === 'on';
/** Without its Firebase file, an app with the plugins of the usage reports would crash at its start. */
const sendsReports = {
  android: wantsReports && android.hasFirebaseFile(),
  ios: wantsReports && ios.hasFirebaseFile(),
};

const config = {
  appId: process.env.VITE_PLAY_STORE_ID || 'com.example.kovira',
  appName: 'Kovira',
  webDir: 'dist/phone',
  // What the web view shows until the page is painted.
  backgroundColor: '#0b5d4e',
  // Debug builds would log every bridge call, the phone book and the push token included.
  loggingBehavior: 'none',
  server: { errorPath: 'cannotStart.html' },
  android: { minWebViewVersion: android.OLDEST_WEB_VIEW, includePlugins: pluginsFor(sendsReports.android) },
  // Otherwise an iPad's user agent is that of a desktop.
  ios: { preferredContentMode: 'mobile', includePlugins: pluginsFor(sendsReports.ios) },
  // Light icons, for the dark header.
  plugins: { SystemBars: { style: 'DARK', insetsHandling: 'native', initialViewportFitValueHint: 'cover' } },
  experimental: { ios: { spm: swiftPackages(sendsReports.ios) } },
};

installPackages('--ignore-scripts');
run('npx vite build --logLevel warn --mode phone');
copyFileSync('scripts/phone/cannotStart.html', `${config.webDir}/${config.server.errorPath}`);
writeFileSync('capacitor.config.json', `${JSON.stringify(config, null, 2)}\n`);

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
for (const [name, { complete }] of Object.entries(projects)) {
  if (!existsSync(name)) run(`npx cap add ${name}`);
  complete(version, sendsReports[name]);
  run(`npx cap sync ${name}`);
}
console.log('The projects are ready. Open them with "npx cap open android" and "npx cap open ios".');
for (const [name, { FIREBASE_FILE }] of Object.entries(projects)) {
  if (wantsReports && !sendsReports[name])
    console.log(`The ${name} app sends no usage reports yet: ${FIREBASE_FILE}, then run this again.`);
}
