/** A working request for every method and upload. The rights test attacks with them, and the benchmark times them. */
import * as account from '../../../../src/api/account.ts';
import * as posts from '../../../../src/api/classifieds.ts';
import * as messages from '../../../../src/api/clientMessages.ts';
import * as clients from '../../../../src/api/clients.ts';
import * as connections from '../../../../src/api/connections.ts';
import * as core from '../../../../src/api/core.ts';
import * as device from '../../../../src/api/device.ts';
import * as connects from '../../../../src/api/directConnects.ts';
import * as discovery from '../../../../src/api/discovery.ts';
import { pack } from '../../../../src/api/fields.ts';
import * as friends from '../../../../src/api/friends.ts';
import * as invitations from '../../../../src/api/invitations.ts';
import * as locations from '../../../../src/api/locations.ts';
import type { Method } from '../../../../src/api/method.ts';
import * as inbox from '../../../../src/api/notifications.ts';
import * as places from '../../../../src/api/places.ts';
import * as preferences from '../../../../src/api/preferences.ts';
import * as profile from '../../../../src/api/profile.ts';
import * as questions from '../../../../src/api/questions.ts';
import * as recommenders from '../../../../src/api/recommenders.ts';
import * as references from '../../../../src/api/references.ts';
import * as reviews from '../../../../src/api/reviews.ts';
import * as rewards from '../../../../src/api/rewards.ts';
import * as shell from '../../../../src/api/shell.ts';
import * as uploads from '../../../../src/api/uploads.ts';
import * as wall from '../../../../src/api/wall.ts';
import type { Belongings } from './belongings.ts';

/** `their` is whom the request is aimed at, and `own` the caller. In the owner's request both are the same. */
type Aimed<T> = (their: Belongings, own: Belongings) => T;

interface Notes {
  /** Why the method needs no login. */
  readonly open?: string;
  /** The request is meant for other people. It may add rows about them to these tables, and do nothing else. */
  readonly adds?: readonly string[];
  /** The data is public elsewhere, but this way to it is refused to a stranger. */
  readonly ownerOnly?: true;
  /** Why the reply isn't "1" for the owner either. */
  readonly noSuccess?: string;
  readonly contacts?: unknown;
}

export interface MethodRow extends Notes {
  readonly method: Method;
  readonly request: Aimed<Record<string, unknown>>;
}

function row<Request extends object>(
  method: Method<Request>,
  request?: Aimed<Partial<Record<keyof NoInfer<Request>, unknown>>>,
  notes: Notes = {},
): MethodRow {
  return { method, request: (their, own) => ({ ...emptiest(method), ...request?.(their, own) }), ...notes };
}

/** Some valid value for each field. */
export function emptiest({ fields }: Method): Record<string, unknown> {
  const candidates = ['', 0, 1, 2, 3, 4, 5, '0', '1', -1, null];
  const entries = Object.entries(fields).filter(([, { identity }]) => !identity);
  return Object.fromEntries(
    entries.map(([name, field]) => [name, candidates.find((value) => field.read(value) !== undefined)]),
  );
}

const KEYWORD = pack([[7, 1, 'Any']]);
export const POSITION = { Latitude: 17.4478, Longitude: 78.5301 };
const HOME = { ...POSITION, City: 'Secunderabad' };
const LISTING = { UserName: 'Asha', ProfessionType: 7, SpcltztnInfo: KEYWORD };
const LOCATION = { strContactNumbers: '04027000001', nUptFlag: 1 };
const CLIENT = { ClientName: 'Gopal', Mobile: '9100000999' };
const POST = { ShareVal: 3, QorATitle: 'Table', QorACategory: 'Sell Online', ...POSITION };
const SEND_DATE = '01/01/2999 9:10 AM';
const CONTACT = { ID: 1, DN: 'Asha', MN: '9849011217', EID: '', DOB: '' };
const [ChangePost, { PostAction }] = [posts.ManagePostAQuestionMessage, posts];
const SIGN_IN = { open: 'It is a step of signing in' };
const AT_START = { open: 'The app asks before anybody has signed in' };
const TIME = { ...AT_START, noSuccess: 'It has no status' };

export const METHOD_ROWS: readonly MethodRow[] = [
  row(core.ValidateAppVersionNew, undefined, AT_START),
  row(core.GetServerDateTime, undefined, TIME),
  row(core.GetGlobalValues, undefined, TIME),
  row(discovery.GetLnchProfessionalsConnectedCount, undefined, AT_START),
  row(places.GetAllProfessions_21, undefined, { open: 'The list is the same for everybody' }),
  row(shell.ManageScreenNavigationInfo, undefined, { open: 'Visits before the sign-in count too' }),
  row(shell.ManageZorDevIdNew, (their) => ({ OldZorDevID: their.token, NewZorDevID: 'new' })),

  row(account.ManageRegUserInfoNew16, (their) => ({ Mobile: their.mobile }), SIGN_IN),
  row(account.ResendOTPInfo16, (their) => ({ UserID: their.user, MobileNo: their.mobile }), SIGN_IN),
  row(account.ResendOTPInfo16, () => ({ Mode: 1 }), { ...SIGN_IN, noSuccess: 'No number change is pending' }),
  row(account.ActivateUser26, (their) => ({ UserId: their.user, MobileNo: their.mobile, OTP: 'guess' }), {
    ...SIGN_IN,
    noSuccess: 'The code is wrong',
  }),
  row(account.GetUserDetails_21),
  row(account.InsertUserAddress, () => HOME),
  row(account.InsertUserNameAndAddress, () => ({ ...HOME, UName: 'Asha' })),
  row(account.ManageUTPUserDetails, (their) => ({ ...LISTING, Mobile: their.mobile })),
  row(account.DeleteUserProfileImage),
  row(profile.UpdateUserDetails21, (their) => ({
    ...LISTING,
    Mobile: their.mobile,
    LAutoID: their.location,
  })),
  row(profile.UpdateUserDetails21, () => ({ UserName: 'No longer a professional' })),
  row(profile.UpdateUserToProfession, () => ({ SpcltztnInfo: KEYWORD })),
  row(profile.EP_GetMobileOtp16, () => ({ ChngdMobileNo: '9100000998' })),
  row(profile.EP_GetMobileOtp16, (their) => ({ ChngdMobileNo: their.mobile, IsActivation: 1 })),
  row(profile.SendGiftVoucherToProfessional),
  row(profile.DeleteKoviraAccount),

  row(device.SyncContactsNew, undefined, { contacts: [CONTACT] }),
  row(device.GetAllCatagoryProfTypes, () => ({ Profession: 'a' })),
  row(device.GetOriginalExtension),

  row(places.GetUserProfessionType),
  row(places.GetUserAddress),
  row(places.ManageUserAddress, () => HOME),
  row(places.GetUserLocationsDetailsNew, (their) => ({ LctnUserID: their.user }), { ownerOnly: true }),
  row(places.GetUserLocationsInfo, (their) => ({ LctnUserID: their.user })),
  row(places.GetLocationsImageDetails, (their) => ({ LocationID: their.location })),
  row(places.InsertUserLocationImages, (their) => ({ LocationId: their.location })),
  row(places.InsertUserLocationImages, (their, own) => ({
    LocationId: own.location,
    LIAutoID: their.locationPicture,
  })),
  row(places.DeleteUserLocationImages, (their) => ({
    LocationId: their.location,
    LIAutoId: their.locationPicture,
  })),
  row(places.DeleteUserLocationImages, (their, own) => ({
    LocationId: own.location,
    LIAutoId: their.locationPicture,
  })),
  ...Object.values(locations.LocationAction).map((nAction) =>
    row(locations.ManageUserLocationsNew, (their) => ({ ...LOCATION, nAction, nLAutoID: their.location })),
  ),
  row(locations.GetAllStatesMaster),
  row(locations.GetCityNames, () => ({ StateId: 1 })),
  row(locations.GetAreasInfo, () => ({ CityId: 1 })),

  row(discovery.GetGlobalSearchResults, () => ({ ...POSITION, Specialization: 'Test User' })),
  row(discovery.GetSearchResults, () => ({ ...POSITION, Specialization: 'Test User', UserType: 7 })),
  row(discovery.GetSpecNameAndProfName, () => ({ ProfessionId: 7 })),
  row(discovery.GetTovisProfessionalsWithData, () => POSITION),
  row(discovery.GetKeywordsForGlblSrch, () => ({ strName: 'a' })),
  row(discovery.GetKeywordsToDisplayGlblSrch),
  row(discovery.GetProfessionsMaster),
  row(discovery.GetSearchByCategory),
  row(discovery.GetFullProfessionalDetails, (their) => ({ PrfsnlUserId: their.user }), {
    adds: ['profileViews'],
  }),
  row(discovery.GetShareFullProfessionalDetails, (their) => ({ PrfsnlUserId: their.user })),
  row(discovery.GetOthersShareFullProfessionalDetails, (their) => ({ PrfsnlUserId: their.user })),
  row(discovery.ManageUserPreferredProviders, (their) => ({ PreferedUserId: their.user }), {
    adds: ['connections'],
  }),
  row(discovery.ManageUserPreferredProviders, (their) => ({
    PreferedUserId: their.professional,
    nPreferredFlag: 2,
  })),
  row(discovery.ManageReportIncorrectData, (their) => ({ RIDProfUserID: their.user, RIDName: 1 }), {
    adds: ['reports'],
  }),
  row(discovery.GetUserTovisCount),
  row(discovery.GetUserTovisDirctCount),
  row(discovery.GetProfessionalsConnectedCount),

  row(reviews.GetUserRatingsForProfessional, (their) => ({ ProviderId: their.user })),
  row(reviews.GetOtherUsrRvwsForPrfsnal, (their) => ({ ProviderId: their.user })),
  row(reviews.ManageReviewInfo, (their) => ({ PreferedUserId: their.user }), {
    adds: ['reviews', 'notices'],
  }),
  row(reviews.ManageReviewInfo, (their) => ({
    PreferedUserId: their.professional,
    nAutoID: their.writtenReview,
    nActionFlag: 2,
  })),
  row(reviews.ManageReplyInfo, (their) => ({ ReviewId: their.receivedReview, strReply: 'Thanks' })),

  row(connections.GetRecommendersCount),
  row(connects.GetDirectConnectsInfo),
  row(connects.UpdateSecurityType, (their) => ({ PrfsnlUserId: their.professional })),
  row(connects.GetCntsWOPros),
  row(connects.InsertSelfProdessionalsDataNew, (their, own) => ({
    Mobile: their === own ? own.unregisteredMobile : their.mobile,
    ProfUserId: their.user,
    ProfUserName: 'Plumber',
    Keywords: KEYWORD,
    ...HOME,
  })),
  row(friends.GetFriendsDetails),
  row(friends.GetUserFriendsResults, (their) => ({ FrndUserId: their.friend }), { ownerOnly: true }),
  row(references.GetUserCntctsProCount),
  row(references.GetUserCntsPrfrdPros, (their) => ({ UCUserId: their.friend, ProfessionType: 7 }), {
    ownerOnly: true,
  }),
  row(friends.GetUserFriendsList),
  row(friends.ManageUserFrnds, (their) => ({ FUserId: their.friend })),
  row(friends.GetFandFDetails),
  row(invitations.GetInviteProClientContacts),
  row(invitations.GetRegisteredMobNos),
  row(invitations.GetFlwRegisteredMobNos),
  row(invitations.GetInviteMessages),
  row(invitations.GetFlwInviteMessages),
  row(invitations.GetConnectsInviteMessages),
  row(recommenders.GetMyProfSrchdViewersDetails),
  row(recommenders.GetRecmdUsersDetails),
  row(recommenders.GetPastRecommendersMessge),
  row(recommenders.ManageSendRecommendersMessage, () => ({ SendMsgText: 'Open on Sunday' })),

  row(inbox.GetNotificationDetails),
  row(inbox.GetNotificationsCount),
  row(inbox.ManageUserNotifications, (their) => ({
    Mobile: their.mobile,
    strNotificationIds: `${their.notice},`,
  })),
  row(inbox.DeleteUserNotifications, (their) => ({ nID: their.notice })),
  row(preferences.GetSystemNotifications),
  row(preferences.ManageSystemNtfctns),

  row(
    questions.InsertRequestForServiceNew,
    () => ({
      ...HOME,
      RequestText: 'Who can help?',
      Name: 'Asha',
      EmailId: 'asha@example.com',
      RFSKeyWords: KEYWORD,
    }),
    { adds: ['questionResponses'] },
  ),
  row(questions.GetRequestForServiceNew),
  ...Object.values(questions.QuestionChange).map((Type) =>
    row(questions.UpdateRequestForService, (their) => ({ Type, ID: their.question })),
  ),
  row(questions.GetRFSResponseDetailed, (their) => ({ RFSID: their.receivedQuestion })),
  row(questions.GetRFSResponseNew),
  ...Object.values(questions.ResponseType).map((Type) =>
    row(questions.ManageRFSResponseNew, (their) => ({
      Type,
      ResponseText: 'Yes',
      RFSID: their.receivedQuestion,
      AutoID: their.response,
      ProUserID: their.user,
    })),
  ),
  row(questions.GetAllRequestForService),
  row(questions.DeleteRFSIDFromList, (their) => ({ RFSID: their.question }), { adds: ['hiddenQuestions'] }),
  row(questions.GetRFSProfTypes, () => ({ strName: 'a' })),
  row(questions.GetAllProfessionSpecializations, () => ({ ProfessionId: 7 })),

  row(posts.GetUsersAndFrndsCount),
  row(posts.GetQACategoryMaster),
  row(posts.GetQADDLCategoryMaster),
  row(posts.GetQARealEstateSalesDDL),
  row(posts.GetQAPropertyRentalsDDL),
  row(posts.GetAllPostQsAds),
  row(posts.GetAllPostQsAds, () => ({ ...POSITION, IsLocation: 1 })),
  row(posts.GetAllPostQsAds, () => ({ Latitude: 28.6, Longitude: 77.2, IsLocation: 1 })),
  row(posts.GetAllPostQsAds, () => ({ FAndF: 1 })),
  row(posts.GetAllPostQsAds, () => ({ FAndF: 2 })),
  row(posts.GetAllPostQsAds, () => ({ CategoryType: posts.Category.events, Event: 1 })),
  row(posts.GetMyQuestionsOrAds),
  row(posts.GetFullPostDetailsOnNtfcn, (their) => ({ QorAdID: their.privatePost })),
  row(posts.GetQorAdResponseDetailed, (their) => ({
    QorAdID: their.privatePost,
    QorAUserID: their.user,
    QandRUserID: their.user,
  })),
  row(posts.GetShareQAMsg, (their) => ({ QAId: their.privatePost })),
  row(posts.UpdateQorAdFlagFromList, (their) => ({ QAID: their.privatePost })),
  row(posts.UpdateQorAdFlagFromList, (their) => ({ QAID: their.publicPost }), { adds: ['postReports'] }),
  row(posts.DeleteQorAdIDFromList, (their) => ({ QAID: their.privatePost })),
  row(posts.DeleteQorAdIDFromList, (their) => ({ QAID: their.publicPost }), { adds: ['hiddenPosts'] }),
  ...[PostAction.create, PostAction.update, PostAction.disableReplies, PostAction.delete].map((Action) =>
    row(ChangePost, (their) => ({ ...POST, Action, QId: their.publicPost })),
  ),
  row(ChangePost, (their) => posts.postActionRecord('reply', their.privatePost, 'Still there?')),
  row(ChangePost, (their) => posts.postActionRecord('reply', their.publicPost, 'Still there?'), {
    adds: ['postReplies', 'notices'],
  }),
  row(posts.DeleteQorAdImages, (their) => ({ QAId: their.publicPost, QAImgAutoId: their.postPicture })),
  row(posts.DeleteQorAdImages, (their, own) => ({ QAId: own.publicPost, QAImgAutoId: their.postPicture })),

  row(clients.GetProfClientInfo),
  row(clients.ManageProfClientInfo, () => CLIENT),
  row(clients.ManageProfClientInfo, (their) => ({ ...CLIENT, AutoID: their.client, nWithImage: 1 })),
  row(clients.DeleteProfClientInfo, (their) => ({ nAutoID: their.client })),
  row(clients.AddSlctedMblCntctsAsClients, (their) => ({
    ClientInfo: pack([[their.client, 'Gopal', CLIENT.Mobile]]),
  })),
  row(messages.SaveTextNotificatonData, (their) => ({
    strFreeTextNotification: 'Closed on Monday',
    strSendDate: SEND_DATE,
    nSelContact: messages.SendTo.SelectedClients,
    strAdditionalMobiles: their.clientMobile,
  })),
  row(messages.GetMediaRTONew),
  row(messages.GetFreeTextNftnHistoryNew),
  row(messages.GetMediaNftnHistoryNew),
  row(messages.GetProCornerHistory),
  row(messages.DeleteFreeTextSMSDetailsNew, (their) => ({ nAutoId: their.textMessage })),
  row(messages.DeleteMediaSMSDetailsNew, (their) => ({ nAutoId: their.audioMessage })),
  row(rewards.GetSummaryOfRewards),
  row(rewards.GetMyReferredUsersCount),
  row(rewards.ManageRedeemVoucherForUser, () => ({ TenUsers: 1 })),
  row(wall.GetUserBlogInfoNew),
  row(wall.GetUserBlogInfoNew, (their) => ({ nId: their.wallPost })),
  row(wall.ManageUserBlogInfo, () => ({ Notes: 'Open on Sunday', nWithImage: 1 })),
  row(wall.DeleteUserBlogInfo, (their) => ({ nAutoID: their.wallPost })),
];

export interface UploadRow {
  readonly upload: uploads.Upload;
  readonly request: Aimed<Record<string, unknown>>;
}

const replacing = (PQAAutoID: number) => JSON.stringify({ PQAAutoID });

export const UPLOAD_ROWS: readonly UploadRow[] = [
  { upload: uploads.ProfilePictureUpload, request: () => ({}) },
  {
    upload: uploads.LocationPictureUpload,
    request: (their) => ({ LFileImagePath: their.reservedPaths.location }),
  },
  {
    upload: uploads.ClientPictureUpload,
    request: (their) => ({ ClientFileImagePath: their.reservedPaths.client }),
  },
  {
    upload: uploads.WallPictureUpload,
    request: (their) => ({ BlogFileImagePath: their.reservedPaths.wall }),
  },
  {
    upload: uploads.PostPictureUpload,
    request: (their) => ({ POSTID: their.publicPost, strData: replacing(0) }),
  },
  {
    upload: uploads.PostPictureUpload,
    request: (their, own) => ({ POSTID: own.publicPost, strData: replacing(their.postPicture) }),
  },
  {
    upload: uploads.ScheduledAudioNotification,
    request: (their) => ({
      strSendDate: SEND_DATE,
      nSelContact: messages.SendTo.SelectedClients,
      strAdditionalMobiles: their.clientMobile,
    }),
  },
];
