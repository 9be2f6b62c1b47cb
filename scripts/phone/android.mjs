/** What the generated Android project lacks. */
import { existsSync } from 'node:fs';
import { addOnce, addWhile, replaceIn } from './edit.mjs';

/** The first with `URL.canParse` and with nested CSS rules that start with a tag. */
export const OLDEST_WEB_VIEW = 120;

/** Network state and notifications come with their plugins. The system's camera and photo picker need none. */
const PERMISSIONS = [
  'ACCESS_COARSE_LOCATION',
  'ACCESS_FINE_LOCATION',
  'READ_CONTACTS',
  // The app writes none, but the contacts plugin refuses to read without it.
  'WRITE_CONTACTS',
  // The web view asks for both when the page opens the microphone.
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
];

const MANIFEST = 'android/app/src/main/AndroidManifest.xml';

const WHATSAPP_QUERY = `    <queries>
        <intent>
            <action android:name="android.intent.action.VIEW" />
            <data android:scheme="whatsapp" />
        </intent>
    </queries>`;

export const FIREBASE_FILE = 'put google-services.json into android/app/';

export function hasFirebaseFile() {
  return existsSync('android/app/google-services.json');
}

export function complete(version, sendsReports) {
  const addToManifest = (marker, text) => addOnce(MANIFEST, { marker, text, before: /<\/manifest>/ });
  for (const permission of PERMISSIONS) {
    const name = `"android.permission.${permission}"`;
    addToManifest(name, `    <uses-permission android:name=${name} />`);
  }
  addToManifest('android:scheme="whatsapp"', WHATSAPP_QUERY);

  // The launch screen, with the app's icon on it.
  addOnce('android/app/src/main/res/values/styles.xml', {
    marker: 'windowSplashScreenBackground',
    text: '        <item name="windowSplashScreenBackground">@color/kovira</item>',
    before: /(?<=parent="Theme\.SplashScreen">\n)/,
  });
  // Older web views don't reach under the system bars, whose light icons then lie on this colour.
  addOnce('android/app/src/main/res/values/styles.xml', {
    marker: 'android:windowBackground',
    text: '        <item name="android:windowBackground">@color/kovira</item>',
    before: /^ *<item name="windowNoTitle">/m,
  });
  addOnce('android/app/src/main/res/values/styles.xml', {
    marker: '<color name="kovira">',
    text: '    <color name="kovira">#0b5d4e</color>',
    before: /<\/resources>/,
  });

  replaceIn('android/app/build.gradle', /versionName ".*"/, `versionName "${version}"`);
  completeReports(sendsReports);
}

/** The crash reports end an app that is built without their Gradle plugin. */
function completeReports(sendsReports) {
  addWhile(sendsReports, 'android/build.gradle', {
    marker: 'firebase-crashlytics-gradle',
    text: "        classpath 'com.google.firebase:firebase-crashlytics-gradle:3.0.6'",
    before: /^ *classpath 'com\.google\.gms:google-services/m,
  });
  // At the end, after the plugin that reads the Firebase file.
  addWhile(sendsReports, 'android/app/build.gradle', {
    marker: 'com.google.firebase.crashlytics',
    text: "\napply plugin: 'com.google.firebase.crashlytics'",
    before: /$/,
  });
  addWhile(sendsReports, MANIFEST, {
    marker: 'google_analytics_adid_collection_enabled',
    text: '        <meta-data android:name="google_analytics_adid_collection_enabled" android:value="false" />',
    before: /^ *<\/application>/m,
  });
}
