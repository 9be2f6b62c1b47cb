/** `npm run phone`: builds the app for `VITE_SERVER`, and creates or updates the Android and iOS projects. */
import { copyFileSync, existsSync, readFileSync, writeFileSync } from 'node:fs';
import { installPackages, run } from './install.mjs';
import { completeAndroid, OLDEST_WEB_VIEW } from './phone/android.mjs';
import { completeIos } from './phone/ios.mjs';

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

const config = {
  appId: process.env.VITE_PLAY_STORE_ID || 'com.example.kovira',
  appName: 'Kovira',
  webDir: 'dist/phone',
  // Debug builds would log every bridge call, the phone book and the push token included.
  loggingBehavior: 'none',
  server: { errorPath: 'cannotStart.html' },
  android: { minWebViewVersion: OLDEST_WEB_VIEW },
  // Otherwise an iPad's user agent is that of a desktop.
  ios: { preferredContentMode: 'mobile' },
  // Light icons, for the dark header.
  plugins: { SystemBars: { style: 'DARK', insetsHandling: 'native', initialViewportFitValueHint: 'cover' } },
  // The push plugin's folder has the name of a Firebase package, which Swift can't tell apart without a link.
  experimental: { ios: { spm: { packageOptions: { '@capacitor-firebase/messaging': { symlink: true } } } } },
};

installPackages('--ignore-scripts');
run('npx vite build --logLevel warn --mode phone');
copyFileSync('scripts/phone/cannotStart.html', `${config.webDir}/${config.server.errorPath}`);
writeFileSync('capacitor.config.json', `${JSON.stringify(config, null, 2)}\n`);

const { version } = JSON.parse(readFileSync('package.json', 'utf8'));
for (const [platform, complete] of Object.entries({ android: completeAndroid, ios: completeIos })) {
  if (!existsSync(platform)) run(`npx cap add ${platform}`);
  complete(version);
  run(`npx cap sync ${platform}`);
}
console.log('The projects are ready. Open them with "npx cap open android" and "npx cap open ios".');
