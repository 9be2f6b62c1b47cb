/** What the generated Android project lacks. */
import { addOnce, replaceIn } from './edit.mjs';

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

const WHATSAPP_QUERY = `    <queries>
        <intent>
            <action android:name="android.intent.action.VIEW" />
            <data android:scheme="whatsapp" />
        </intent>
    </queries>`;

export function completeAndroid(version) {
  const addToManifest = (marker, text) =>
    addOnce('android/app/src/main/AndroidManifest.xml', { marker, text, before: /<\/manifest>/ });
  for (const permission of PERMISSIONS) {
    const name = `"android.permission.${permission}"`;
    addToManifest(name, `    <uses-permission android:name=${name} />`);
  }
  addToManifest('android:scheme="whatsapp"', WHATSAPP_QUERY);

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
}
