/*
 * Holds the texts that several screens share, as constant tables looked up by key. The values are
 * plain text: `html` escapes them when a screen shows them, so a tag written here would appear as
 * characters. `as const` keeps the exact keys in the type, and the version gate relies on that
 * when it picks its notices by key, so a renamed key fails to compile there. The gate imports this
 * module only when it has a notice to show. The support phone number is built into its texts once,
 * when the module is first evaluated, so `settings` must hold it by then.
 */
import { settings } from '../settings.ts';

/**
 * Shared by five keys, from `msgHomeCtnsMsg` to `msgProLandingCtnsMsg`, so an edit here changes
 * the text under all five. The keys for invites, follow requests and clients have sentences of
 * their own, because they give another reason for the access; a change to the settings path has to
 * be repeated in those. The double quotes around the string let it hold the apostrophes of 'read'
 * unescaped.
 */
const readContacts =
  "To identify your friends who can refer you to Professionals, please allow Kovira 'read' access to your contacts. Tap Settings > Permissions, and turn Contacts on.";
/**
 * The counterpart for the `msgIOS` keys of the same five. It also tells users that their contacts
 * are synced and stored on the servers and how to stop that, so it has to keep matching what the
 * app does with them. The `\n` is a bare line break, which `html` passes on unchanged; whether it
 * shows as a new line depends on the element's styling. Keys can't be derived by adding `IOS`
 * after `msg` everywhere: the pairs for follow requests and clients are `msgFollowAskCtnsMsg` with
 * `msgFollowAskIOSCtnsMsg`, and `msgClntCtnsMsg` with `msgIOSClientCtnsMsg`.
 */
const readContactsIos =
  "To find professionals already known to your friends, you can choose to have your contacts periodically synced and stored on Kovira's servers. Disconnect at any time to stop syncing.\nTap Settings and turn Contacts on.";
/**
 * Shared by six keys, among them `msgSearchLocMsg` and `msgSetHomeLocMsg`. The profile editor's
 * text looks the same but says "a location" where this says "your location", so it is kept apart,
 * as is the one for viewing a professional's location. A screen that needs other words gets its
 * own string under its key; editing this one would change the other five as well.
 */
const readLocation =
  'To choose your current location or to pick your location, please allow Kovira to access to your location. Tap Settings > Permissions, and turn Location on.';
/**
 * Differs from the text above only in the way to the switch: it leaves out the "Permissions" step.
 * Each of the six keys that use the other text has an `msgIOS` partner that uses this one, for
 * example `msgRFSLocMsg` and `msgIOSRFSLocMsg`, so a new reason for asking belongs in both
 * strings. Unlike the contacts text for iOS, it has no line break.
 */
const readLocationIos =
  'To choose your current location or to pick your location, please allow Kovira to access to your location. Tap Settings and turn Location on.';

/**
 * What many screens say.
 *
 * In all message tables, a text with an open end is completed by the screen that shows it. Placeholders such as
 * `$FileSize$` are replaced with `filled` from `core/text.ts`.
 */
export const m_arrMsgs = {
  // The app and the account
  cmnCopyTextToClipboard: 'Copied',
  msgCnfmBckToPrevPage:
    'Please confirm that you want to go back to the previous screen. Changes made on this screen will be lost.',
  msgClkOnceAgainDvcBck: 'Click one more time to close the Application',
  msgMndtryAppUpgradeMsg:
    'This version of Kovira is no longer supported. Please click on "Update Now" to get the latest version.',
  msgAppUnderMntnce: 'Maintenance activity is in progress. Please try after 1 hour.',
  msgAppUpgradeMsg: 'You are using an older version of Kovira. We recommend that you update it.',
  msgCnfDeleteAccount: 'All your data will be permanently deleted. Please confirm',
  msgSuccDeletedAccountMsg: 'Successfully deleted your Kovira Account',
  msgAlrtEnterMobileOTP: 'Please enter a valid mobile number verification code',

  // Pictures and files
  msgSelectImg: 'Please select a file less than $FileSize$ MB',
  msgFailedToUploadImg: 'Failed to upload the image. Please try again.',
  msgSelectImgFormat: 'Please select a file of the type - jpg, jpeg, png.',
  msgSuccUpdPrfPctre: 'Successfully updated your profile picture',
  msgSlctLessSizeImage: 'Please select an image file less than ',
  msgSlctValidFileType: 'Please select a file of the type: jpg, jpeg or png',
  msgSlctFileOverSize: 'File size over limit. Please try again with an image less than ',
  msgDeniedCameraPermission: 'Please allow the camera permission',
  msgCmraNotAllowd:
    'The "Camera" function is not allowed here. You can use this feature in Android Mobile Application.',
  msgCmraNotAllowdOffline:
    'The "Camera" function is not allowed in offline mode. Please connect to the internet and try again.',

  // Ratings, reviews and replies
  msgRvwFail: 'We are sorry. Please provide your rating and comments and retry.',
  msgEntrRating: 'Review cannot be saved without a rating. Please select a rating and retry.',
  msgRvwSveSucc: 'Thank you for rating. Your rating and comments have been saved successfully.',
  msgReplyFail: 'Could not save. Please click save again.',
  msgReplySveSucc: 'Your reply has been saved successfully.',
  msgPlsEnterRplyMsg: 'Please enter the reply text',
  msgRvwUpdSucc: 'Thank you for rating. Your rating and comments have been saved successfully.',
  msgDelRvwFail: 'Failed to delete the request. Please try again.',
  msgDelRvwSucc: 'Record deleted successfully.',

  // Why a permission is needed
  msgHomeCtnsMsg: readContacts,
  msgIOSHomeCtnsMsg: readContactsIos,
  msgSearchCtnsMsg: readContacts,
  msgIOSSearchCtnsMsg: readContactsIos,
  msgToviConnectCtnsMsg: readContacts,
  msgIOSToviConnectCtnsMsg: readContactsIos,
  msgMyProsCtnsMsg: readContacts,
  msgIOSMyProsCtnsMsg: readContactsIos,
  msgProLandingCtnsMsg: readContacts,
  msgIOSProLandingCtnsMsg: readContactsIos,
  msgInvitesCtnsMsg:
    "To invite your friends/clients to use Kovira, please allow Kovira 'read' access to your contacts. Tap Settings > Permissions, and turn Contacts on.",
  msgIOSInvitesCtnsMsg:
    "To invite your friends to use Kovira, you can choose to have your contacts periodically synced and stored on Kovira's servers. Disconnect at any time to stop syncing.\nTap Settings and turn Contacts on.",
  msgFollowAskCtnsMsg:
    "To ask your friends/clients to follow you Kovira, please allow Kovira 'read' access to your contacts. Tap Settings > Permissions, and turn Contacts on.",
  msgFollowAskIOSCtnsMsg:
    "To ask your friends to follow you on Kovira, you can choose to have your contacts periodically synced and stored on Kovira's servers. Disconnect at any time to stop syncing.\nTap Settings and turn Contacts on.",
  msgClntCtnsMsg:
    "To add clients from your contacts list, please allow Kovira 'read' access to your contacts. Tap Settings > Permissions, and turn Contacts on.",
  msgIOSClientCtnsMsg:
    "To add clients form your contacts, you can choose to have your contacts periodically synced and stored on Kovira's servers. Disconnect at any time to stop syncing.\nTap Settings and turn Contacts on.",
  msgSearchLocMsg: readLocation,
  msgIOSSearchLocMsg: readLocationIos,
  msgRFSLocMsg: readLocation,
  msgIOSRFSLocMsg: readLocationIos,
  msgLocationLocMsg: readLocation,
  msgIOSLocationLocMsg: readLocationIos,
  msgEditProfileLocMsg:
    'To choose your current location or to pick a location, please allow Kovira to access to your location. Tap Settings > Permissions, and turn Location on.',
  msgIOSEditProfileLocMsg:
    'To choose your current location or to pick a location, please allow Kovira to access to your location. Tap Settings and turn Location on.',
  msgFullDetailsLocMsg:
    'To view location of the professional user, please allow Kovira to access to your location. Tap Settings > Permissions, and turn Location on.',
  msgIOSFullDetailsLocMsg:
    'To view location of the professional user, please allow Kovira to access to your location. Tap Settings and turn Location on.',
  msgCFPLocMsg: readLocation,
  msgIOSCFPLocMsg: readLocationIos,
  msgQorAdLocMsg: readLocation,
  msgIOSQorAdLocMsg: readLocationIos,
  msgSetHomeLocMsg: readLocation,
  msgIOSSetHomeLocMsg: readLocationIos,

  // Professions and keywords
  msgInvalidPrfsn: 'Please enter/select the valid profession',
  msgEnterPrfsn: 'Please enter your profession',
  msgEnterEPPrfsn: 'Please select atleast one keyword using which users can find you',
  msgRFSInvalidPrfsn: 'No questions have been posted for this professional category so far',

  // Places and GPS
  msgEnableLctnShrnfGPS: "Please enable location sharing (GPS) to use Kovira's location based search",
  msgCnfmTochooseCurrLctn:
    'To choose your current location or to pick your location, on the next screen please allow Kovira to access to your location.',
  msgChooseLctn: 'Please choose a location',

  // Results, follow and favourites
  msgSrchRsltsCount: 'Professionals known to your friends: ',
  msgPrfsnCantFvrte:
    'This professional is not registered with Kovira. Only professionals registered with Kovira can be added to the list of favourites.',
  MsgFollorOrUnFollowUser: '\t\t\t\t\t\t\t\t\tRemove from Favorites?',
  MsgCannotUnfollow: 'This functionality is currently disabled on this screen',

  // Notifications
  msgCnfrmNtfcDlte: 'Are you sure that you want to delete this notification?',
  MsgSystemNtfcnUpd: 'Updated Successfully',
  MsgSystemNtfcnFld: 'Failed to update',
  msgSlctDateAndTime: 'Please select the date and time at which the text message should be sent',
  msgSuccSavedNtfcn: 'Your text notification has been saved and will be sent at the scheduled time',
  msgFailedToSaveNtfcn: 'Failed to save text notification',
  msgFailedToSave: 'Failed to save text notification',
  msgEnterNtfcnMsg: 'Please enter the message',
} as const;

/** The picker of professional types. */
export const m_arrSpclztnMsgs = {
  msgNoSpclztns: `You can only choose from this list of specializations. To add any missing specializations, please contact ${settings.supportPhone}.`,
  msgNoKeywrds: `You can only choose from this list of Professional Types. To add any new Professional Types, please contact ${settings.supportPhone}.`,
  msgSpclztnsSlctdCnt: 'Added <nCount> specialization(s)',
  msgKeywrdsSlctdCnt: 'Added <nCount> Professional Type(s)',
} as const;
