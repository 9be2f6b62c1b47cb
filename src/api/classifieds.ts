/** Classified posts: how many people they reach, their categories, and reading and writing them. */
import { showPlus, unescapeText } from './envelope.ts';
import {
  coordinate,
  flag,
  id,
  integer,
  LoginTrkId,
  LogMobileNo,
  lines,
  matching,
  oneOf,
  optional,
  orText,
  text,
  UserID,
  UserId,
} from './fields.ts';
import { method } from './method.ts';
import {
  choice,
  fact,
  type GivenRow,
  jsonRows,
  type Kind,
  maybe,
  multiline,
  number,
  type Row,
  string,
  table,
  unused,
  whole,
} from './replies.ts';

/** A category's id, which is also the number of its form and its value in the list's filter. */
export const Category = {
  promoteYourBusiness: 1,
  sellOnline: 2,
  realEstateSales: 3,
  propertyRentals: 4,
  askAQuestion: 5,
  events: 6,
  listAJob: 7,
  otherPosts: 8,
} as const;
export type Category = (typeof Category)[keyof typeof Category];

/** Who may see a post. The same codes say how a poster is connected to the user. */
export const Audience = { friends: 1, friendsOfFriends: 2, everyone: 3 } as const;
export type Audience = (typeof Audience)[keyof typeof Audience];

export const PostStatus = { gone: -1, open: 1, repliesDisabled: 100 } as const;

export const EventLength = { timed: 1, allDay: 2 } as const;

export const MAX_POST_PICTURES = 6;
export const LONGEST_POST = 2000;

export const GetUsersAndFrndsCount = method(
  'GetUsersAndFrndsCount',
  { LoginTrkId, UserID, LogMobileNo },
  { slow: true, overlay: false },
).returns({
  /** One row. */
  counts: fact(
    table({
      /** Professionals known to the user through friends. */
      TOVIC: whole,
      /** Everyone on Kovira. */
      PTU: whole,
      /** The user's friends. */
      FC: whole,
      /** Friends of those friends. */
      FAFC: whole,
    }),
  ),
});

/** A category that a post can be made in. */
const CLASSIFIED_CATEGORY = {
  ID: whole,
  /** Name. */
  CN: string,
  /** Picture address. */
  CIMG: string,
  /** Which form the category's posts are written with, a `Category`. */
  CI: whole,
};
export type ClassifiedCategoryRow = Row<typeof CLASSIFIED_CATEGORY>;

export const GetQACategoryMaster = method(
  'GetQACategoryMaster',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true },
).returns({ categories: fact(table(CLASSIFIED_CATEGORY)) });

/** A category that the list of posts can be narrowed to. */
const FILTER_CATEGORY = {
  ID: whole,
  /** Name. */
  CAN: string,
};
export type FilterCategoryRow = Row<typeof FILTER_CATEGORY>;

export const GetQADDLCategoryMaster = method(
  'GetQADDLCategoryMaster',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true },
).returns({ categories: fact(table(FILTER_CATEGORY)) });

const POST_PICTURE = {
  ID: whole,
  /** Address. */
  IP: string,
  /** 2 when a full-size copy exists. */
  IC: whole,
};
export type PostPictureRow = Row<typeof POST_PICTURE>;

const friendList = jsonRows({
  /** Name. */
  PB: string,
  /** Mobile number. */
  PBMN: string,
});
/** The same list, whose text may be percent-encoded. */
const posterFriends: typeof friendList = {
  read: (value) => friendList.read(String(value).startsWith('%') ? unescapeText(String(value)) : value),
};

/** Degrees as text; 0 for none. */
const degrees: Kind<number, string> = { read: number.read };

const CLASSIFIED_POST = {
  ID: whole,
  /** The poster's user id. */
  UID: whole,
  /** Title. */
  QT: string,
  /** Text; for a post that is gone, the notice. */
  QA: multiline,
  /** The category's name, exactly as `CN` of its master row. */
  QC: string,
  /** The category's display name; for a post that is gone, the notice's title. */
  QAC: string,
  /** The poster's name, and the name on a shared picture. */
  N: string,
  AN: string,
  /** The poster's profession type; 0 for none. */
  PT: whole,
  /** City. */
  C: string,
  AREA: string,
  STATE: string,
  LAT: degrees,
  LON: degrees,
  /** An event's address or landmark. */
  ADDR: string,
  /** Posting time as All Classifieds shows it, and as Your Posts and the detail do. */
  COD: string,
  DT: string,
  /** A `PostStatus`; any value below 0 means gone. */
  ST: number,
  /** Above 0 when the user has reported the post. */
  S: whole,
  /** Numbers of replies, shares and views. */
  RC: whole,
  SHC: whole,
  VC: whole,
  /** The audience that the poster chose. */
  SV: choice<Audience>(Audience.everyone, Audience.friends, Audience.friendsOfFriends),
  /** How the poster is connected to the user. */
  SFF: choice<Audience>(Audience.friends, Audience.friendsOfFriends, Audience.everyone),
  /** The user's friends who know the poster. */
  FF: posterFriends,
  I: jsonRows(POST_PICTURE),
  /** Price or rent, and its unit. */
  PRICE: string,
  DDLTXT: string,
  /** Contact numbers. */
  CNTNO: string,
  CNTNO2: string,
  CNTNO3: string,
  /** An event's first and last day as yyyy-MM-dd. `DT1` is also the day from which a rental is available. */
  DT1: string,
  DT2: string,
  /** An event's start and end as HH:mm. */
  TM1: string,
  TM2: string,
  /** An `EventLength`; 0 for other posts. */
  AD: whole,
  /** A job's company, title, qualification, experience, salary range and contact. */
  CPN: string,
  JT: string,
  QAFCN: string,
  EX: string,
  SALF: string,
  SALT: string,
  CNT: string,
  /** Headings and texts of a post outside the eight categories. */
  TTL1: maybe(string),
  TTL2: maybe(string),
  DESC1: maybe(multiline),
  DESC2: maybe(multiline),
};
export type ClassifiedPostRow = Row<typeof CLASSIFIED_POST>;
export type GivenPostRow = GivenRow<typeof CLASSIFIED_POST>;

/** One page of the others' posts. `QAID` and `RC` are both the number of rows shown already. */
export const GetAllPostQsAds = method(
  'GetAllPostQsAds',
  {
    LoginTrkId,
    UserId,
    LogMobileNo,
    Latitude: coordinate,
    Longitude: coordinate,
    QAID: integer(),
    RC: integer(),
    /** 0 for all categories. */
    CategoryType: integer(),
    /** 1 for nearby posts only. */
    IsLocation: orText(flag),
    /** An `Audience`; 0 is everyone too. */
    FAndF: orText(oneOf(0, 1, 2, 3)),
    /** 1 today, 2 past, 3 upcoming; 0 for other categories. */
    Event: orText(oneOf(0, 1, 2, 3)),
    AV: integer(),
  },
  { form: 'escaped', slow: true },
).returns({
  posts: table(CLASSIFIED_POST),
  /** How far "Nearby" reaches, in kilometres. */
  radius: number,
  /** How many posts match in all. */
  total: whole,
});

export const GetMyQuestionsOrAds = method(
  'GetMyQuestionsOrAds',
  { LoginTrkId, UserId, LogMobileNo },
  { form: 'escaped', slow: true },
).returns({ posts: table(CLASSIFIED_POST) });

export const GetFullPostDetailsOnNtfcn = method(
  'GetFullPostDetailsOnNtfcn',
  { UserId, LoginTrkId, QorAdID: id, LogMobileNo },
  { form: 'escaped' },
).returns({ posts: fact(table(CLASSIFIED_POST)) });

const POST_REPLY = {
  ID: whole,
  /** The replier's user id, name, picture address and profession type. */
  UID: whole,
  N: string,
  IU: string,
  PT: whole,
  /** 2 when a full-size copy of the picture exists. */
  IC: whole,
  /** Text. */
  QA: string,
  /** Time, as shown. */
  DT: string,
};
export type PostReplyRow = Row<typeof POST_REPLY>;

/** `QandRUserID` is the poster; it is left out when the replies are reloaded after the user's own. */
export const GetQorAdResponseDetailed = method(
  'GetQorAdResponseDetailed',
  { UserId, LoginTrkId, QorAdID: id, QorAUserID: UserId, QandRUserID: optional(id), LogMobileNo },
  { form: 'escaped' },
).returns({ replies: table(POST_REPLY) });

/** Reports a post. */
export const UpdateQorAdFlagFromList = method(
  'UpdateQorAdFlagFromList',
  { UserId, LoginTrkId, QAID: id, QAProfUserId: id, LogMobileNo },
  { form: 'escaped' },
).returns({ error: string });

/** Hides a post from the user's lists. */
export const DeleteQorAdIDFromList = method(
  'DeleteQorAdIDFromList',
  { UserId, LoginTrkId, QAID: id, LogMobileNo },
  { form: 'escaped' },
).returns({ error: string });

export const GetShareQAMsg = method(
  'GetShareQAMsg',
  { UserId, LoginTrkId, QAId: id, LogMobileNo },
  { form: 'escaped', overlay: false },
).returns({ text: string });

export const PostAction = { create: 0, delete: 1, update: 2, disableReplies: 3, reply: 4 } as const;

const savedId: Kind<string, number> = { read: string.read };

const date = matching(/^(\d{4}-\d\d-\d\d)?$/);
const time = matching(/^(\d\d:\d\d)?$/);

/** Every change to a post. The optional fields are left out by the short composer and by other categories. */
export const ManagePostAQuestionMessage = method(
  'ManagePostAQuestionMessage',
  {
    Price: optional(text(30)),
    ContactNo: optional(text(20)),
    ContactNo2: optional(text(20)),
    ContactNo3: optional(text(20)),
    RESorProRntddlTxt: optional(text(30)),
    AllDayFlag: optional(oneOf(...Object.values(EventLength))),
    QADate1: optional(date),
    QADate2: optional(date),
    QATime1: optional(time),
    QATime2: optional(time),
    AddressText: optional(text(255)),
    CompanyName: optional(text(60)),
    JobTitle: optional(text(60)),
    Qualification: optional(text(60)),
    Experience: optional(text(60)),
    SalFrom: optional(text(30)),
    SalTo: optional(text(30)),
    ContactNOorEmail: optional(text(30)),
    LoginTrkId,
    UserId,
    QId: id,
    Action: oneOf(...Object.values(PostAction)),
    QuestionText: lines(LONGEST_POST),
    ShareVal: oneOf(0, ...Object.values(Audience)),
    QorATitle: optional(text(60)),
    QorACategory: optional(text(60)),
    Latitude: optional(coordinate),
    Longitude: optional(coordinate),
    State: optional(text(255)),
    City: optional(text(255)),
    Area: optional(text(255)),
    Address: optional(text(255)),
    nWithImage: optional(flag),
    ImgExt: optional(text(10)),
    InsertFlag: optional(flag),
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({
  unused,
  /** Goes back as it came, with the pictures. */
  postId: savedId,
});

/** The request that deletes a post, disables its replies or replies to it. */
export function postActionRecord(action: 'delete' | 'disableReplies' | 'reply', QId: number, reply = '') {
  return {
    QId,
    Action: PostAction[action],
    QuestionText: showPlus(reply),
    ShareVal: 0,
    QorATitle: '',
    QorACategory: '',
    Latitude: '',
    Longitude: '',
    State: '',
    City: '',
    Area: '',
    Address: '',
    nWithImage: 0,
    ImgExt: '',
    InsertFlag: action === 'reply' ? 1 : 0,
  } as const;
}

export const DeleteQorAdImages = method(
  'DeleteQorAdImages',
  { LoginTrkId, UserID, QAImgAutoId: id, QAId: id, LogMobileNo },
  { form: 'escaped' },
).returns();

/** The units of a property's price or rent. */
const UNITS = { units: fact(table({ ID: whole, NAME: string })) };

export const GetQARealEstateSalesDDL = method(
  'GetQARealEstateSalesDDL',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true },
).returns(UNITS);

export const GetQAPropertyRentalsDDL = method(
  'GetQAPropertyRentalsDDL',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true },
).returns(UNITS);
