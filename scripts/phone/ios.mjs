/** What the generated iOS project lacks. */
import { existsSync, readFileSync, rmSync } from 'node:fs';
import { addOnce, addWhile, replaceIn } from './edit.mjs';

/** The first that plays WebM with Opus, as Android records voice messages. */
const OLDEST_IOS = '17.4';

const LOCATION = 'Kovira uses your location to find professionals and classifieds near you.';

/** The store also demands a text for what a plugin could ask for and the app never does. */
const USAGE_TEXTS = {
  NSContactsUsageDescription:
    'Kovira sends the names and mobile numbers of your contacts to its server, to find your friends and the professionals they trust.',
  NSLocationWhenInUseUsageDescription: LOCATION,
  NSLocationAlwaysAndWhenInUseUsageDescription: LOCATION,
  NSCameraUsageDescription: 'Kovira uses the camera to take pictures for your profile and posts.',
  NSPhotoLibraryUsageDescription: 'Kovira lets you choose pictures for your profile and posts.',
  NSPhotoLibraryAddUsageDescription: 'Kovira saves a shared picture to your photos when you ask for it.',
  NSMicrophoneUsageDescription: 'Kovira uses the microphone to record your voice messages.',
};

/** What the push plugin needs to be told, by the name of the method that iOS calls. */
const PUSH_EVENTS = {
  didRegisterForRemoteNotificationsWithDeviceToken: `
    func application(_ app: UIApplication, didRegisterForRemoteNotificationsWithDeviceToken token: Data) {
        NotificationCenter.default.post(name: .capacitorDidRegisterForRemoteNotifications, object: token)
    }`,
  didReceiveRemoteNotification: `
    func application(_ app: UIApplication, didReceiveRemoteNotification message: [AnyHashable: Any],
                     fetchCompletionHandler done: @escaping (UIBackgroundFetchResult) -> Void) {
        let name = Notification.Name("didReceiveRemoteNotification")
        NotificationCenter.default.post(name: name, object: nil, userInfo: message)
        done(.newData)
    }`,
};

const PROJECT = 'ios/App/App.xcodeproj/project.pbxproj';

export const FIREBASE_FILE = 'in Xcode, add GoogleService-Info.plist to the target "App"';

/** A file that only lies in the folder doesn't get into the app. */
export function hasFirebaseFile() {
  return (
    existsSync(PROJECT) && readFileSync(PROJECT, 'utf8').includes('GoogleService-Info.plist in Resources')
  );
}

export function complete(version, sendsReports) {
  const addProperty = (key, value) =>
    addOnce('ios/App/App/Info.plist', {
      marker: `<key>${key}</key>`,
      text: `\t<key>${key}</key>\n\t${value}`,
      before: /<\/dict>\s*<\/plist>/,
    });
  for (const [key, text] of Object.entries(USAGE_TEXTS)) addProperty(key, `<string>${text}</string>`);
  addProperty('LSApplicationQueriesSchemes', '<array><string>whatsapp</string></array>');

  for (const [marker, text] of Object.entries(PUSH_EVENTS))
    addOnce('ios/App/App/AppDelegate.swift', { marker, text, before: /^}/m });

  replaceIn(PROJECT, /(?<=IPHONEOS_DEPLOYMENT_TARGET = )[^;]+/g, OLDEST_IOS);
  replaceIn(PROJECT, /(?<=MARKETING_VERSION = )[^;]+/g, version);
  // Firebase's analytics need it.
  addWhile(sendsReports, PROJECT, {
    marker: 'OTHER_LDFLAGS',
    text: '\t\t\t\tOTHER_LDFLAGS = "$(inherited) -ObjC";',
    before: /^\t*MARKETING_VERSION/gm,
  });
  // The next sync links the plugins anew, without those that have left.
  rmSync('ios/App/CapApp-SPM/symlinks', { recursive: true, force: true });
}
