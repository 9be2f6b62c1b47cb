/** Finding a professional: search, categories, the profile card, following and the home counts. */
import {
  coordinate,
  flag,
  id,
  integer,
  LoginTrkId,
  LogMobileNo,
  oneOf,
  orText,
  text,
  UserID,
  UserId,
} from './fields.ts';
import { method, type RequestOf } from './method.ts';
import { addressPart, PROFESSION } from './places.ts';
import {
  choice,
  fact,
  jsonRows,
  maybe,
  number,
  type Row,
  readingTime,
  rows,
  string,
  table,
  tables,
  whole,
} from './replies.ts';

/** A business location, as the lists show it. */
const LOCATION_ENTRY = {
  /** City. */
  LC: string,
  /** Area. */
  A: string,
  /** Company name. */
  CN: string,
  /** Title at this location. */
  TTL: string,
  /** Contact numbers. */
  LCNJ: rows({ LCNJ: string }),
};
export type LocationEntry = Row<typeof LOCATION_ENTRY>;

const RECOMMENDER_ENTRY = {
  /** The friend's name. */
  PB: string,
  /** The friend's mobile number. */
  PBMN: string,
};
export type RecommenderEntry = Row<typeof RECOMMENDER_ENTRY>;

export const Relation = { recommendedByFriends: 1, knownToUser: 2, other: 3 } as const;
export type Relation = (typeof Relation)[keyof typeof Relation];

export const Listing = { registered: 1, listedOnly: 2 } as const;
export type Listing = (typeof Listing)[keyof typeof Listing];
/** In a row. Without one, the professional counts as registered. */
export const listed = choice<Listing>(Listing.registered, Listing.listedOnly);

/** What the rows of all lists of professionals have, each with an id of its own, and the profile card too. */
export const LISTED = {
  /** Name. */
  PN: string,
  /** Keywords, one text. */
  SP: string,
  /** Business locations; the lists show the first. */
  L: jsonRows(LOCATION_ENTRY),
  /** Phone number, may be empty. */
  CON: string,
  /** The user's friends who recommend this professional. */
  PB: jsonRows(RECOMMENDER_ENTRY),
  /** How many people recommend this professional, friends or not. */
  TRec: whole,
  /** Business name. */
  BN: string,
  /** Above 0: the user follows this professional. */
  PF: number,
  /** About text. */
  SD: string,
  /** 2: a full-size picture exists. */
  IC: number,
  /** Average rating. */
  UR: number,
  /** Number of ratings. */
  RC: whole,
  /** Picture address, may be empty. */
  IU: string,
  readAt: readingTime,
};

/** One professional in a result list. */
export const PROFESSIONAL = {
  ...LISTED,
  /** User id. */
  UI: whole,
  /** Title. */
  TTL: string,
  /** Metres from the searched position. */
  LD: number,
  /** How the user knows this professional, a `Relation`; 0 for other. */
  TAT: number,
};
export type ProfessionalRow = Row<typeof PROFESSIONAL>;

/** The profile card's head. */
const FULL_PROFILE = {
  ...LISTED,
  /** User id. */
  UI: whole,
  /** Profession id, 0 for someone who isn't a professional. */
  PT: whole,
  /** Whether the professional is registered or only listed. */
  TT: listed,
};
export type FullProfileRow = Row<typeof FULL_PROFILE>;

const listing = orText(oneOf(...Object.values(Listing)));

/** The profile card's main business location. */
export const FULL_PROFILE_LOCATION = {
  /** Location id. */
  ULI: number,
  /** Title or designation. */
  ULT: string,
  /** Business name. */
  ULCN: string,
  /** Address. */
  ULA: string,
  /** Landmark. */
  ULL: string,
  /** Area. */
  ULAR: string,
  /** City. */
  ULC: string,
  /** State. */
  ULS: string,
  /** Latitude. */
  ULLA: string,
  /** Longitude. */
  ULLO: string,
  /** Contact numbers, separated by commas. */
  ULCON: string,
};
export type FullProfileLocationRow = Row<typeof FULL_PROFILE_LOCATION>;

export const KEYWORD_ITEM = {
  /** Keyword. */
  label: string,
  /** Profession id. */
  PID: number,
  /** Keyword id. */
  SID: number,
};
export type KeywordItem = Row<typeof KEYWORD_ITEM>;

/** An entry of the category tree. */
const CATEGORY = {
  /** Name. */
  N: string,
  /** Only a keyword has these: its profession's id, and its own. */
  CI: maybe(whole),
  I: maybe(whole),
};
export type CategoryRow = Row<typeof CATEGORY>;

const FOUND = { professionals: table(PROFESSIONAL), total: whole };

/** Written by `EncryptString`, which turns a character into up to three. */
const searchText = text(300);

const BASIC_SEARCH_FIELDS = {
  LoginTrkId,
  UserID,
  Specialization: searchText,
  City: addressPart,
  Area: addressPart,
  /** The searched text again. */
  ProvName: searchText,
  /** Profession id of the keyword or of the screen; 0 or -1 for none. */
  UserType: orText(integer(-1)),
  Latitude: coordinate,
  Longitude: coordinate,
  State: addressPart,
  LatLongFlag: oneOf(1),
};

const SEARCH_FIELDS = {
  ...BASIC_SEARCH_FIELDS,
  /** 1 for the search through friends. */
  ExtendedSrch: flag,
  /** Keyword id, 0 for none. */
  GlobalProTypeID: id,
  LogMobileNo,
};

export const GetGlobalSearchResults = method(
  'GetGlobalSearchResults',
  {
    ...SEARCH_FIELDS,
    /** The app's version number. */
    IsNewApk: integer(),
  },
  { form: 'escaped', slow: true },
).returns(FOUND);

export type GlobalSearchRequest = RequestOf<typeof GetGlobalSearchResults>;

/** Desktop mode's search by name or keyword, within the profession `UserType` if there is one. */
export const GetSearchResults = method('GetSearchResults', BASIC_SEARCH_FIELDS, {
  form: 'escaped',
  slow: true,
}).returns(FOUND);

const SUGGESTION = { label: string };
export type SuggestionRow = Row<typeof SUGGESTION>;

/** A profession's keywords and the names of its professionals. */
export const GetSpecNameAndProfName = method(
  'GetSpecNameAndProfName',
  { UserID, LoginTrkId, ProfessionId: id },
  { slow: true, overlay: false },
).returns({ suggestions: table(SUGGESTION) });

/** Everybody whom the user's friends recommend. */
export const GetTovisProfessionalsWithData = method('GetTovisProfessionalsWithData', SEARCH_FIELDS, {
  form: 'escaped',
  slow: true,
}).returns(FOUND);

const KEYWORD_FIELDS = {
  UserID,
  LoginTrkId,
  ProfessionId: oneOf(0),
  /** The text in the search box. */
  strName: text(100),
  LogMobileNo,
  TableType: oneOf(2),
};

/** The keywords that fit the typed text. */
export const GetKeywordsForGlblSrch = method('GetKeywordsForGlblSrch', KEYWORD_FIELDS).returns({
  keywords: table(KEYWORD_ITEM),
});

/** The keywords of the list of all categories, whatever the text. */
export const GetKeywordsToDisplayGlblSrch = method('GetKeywordsToDisplayGlblSrch', KEYWORD_FIELDS).returns({
  keywords: fact(table(KEYWORD_ITEM)),
});

/** The professions that head the list of all categories. */
export const GetProfessionsMaster = method('GetProfessionsMaster', { UserID, LoginTrkId }).returns({
  professions: table(PROFESSION),
});

export const CategoryLevel = { categories: 0, subCategories: 1, keywords: 2 } as const;
export type CategoryLevel = (typeof CategoryLevel)[keyof typeof CategoryLevel];

/** One level of the category tree. */
export const GetSearchByCategory = method(
  'GetSearchByCategory',
  {
    LoginTrkId,
    UserId,
    Type: oneOf(...Object.values(CategoryLevel)),
    /** Category name, written by `hidePlus`; empty on the first level. */
    CN: text(200),
    /** Sub-category name, likewise; empty on the first two levels. */
    SCN: text(200),
  },
  { form: 'escaped', slow: true },
).returns({ categories: fact(table(CATEGORY)) });

export type CategoryBrowseItem = RequestOf<typeof GetSearchByCategory>;

export const GetFullProfessionalDetails = method(
  'GetFullProfessionalDetails',
  {
    LoginTrkId,
    UserId,
    PrfsnlUserId: id,
    ProfessionType: id,
    TableType: listing,
    /** Code of the screen that opens the card. */
    Mode: integer(),
    LogMobileNo,
  },
  { form: 'escaped', slow: true },
).returns({
  /** `Table1` holds the main location, if there is one. */
  card: tables({ Table: rows(FULL_PROFILE), Table1: rows(FULL_PROFILE_LOCATION) }),
  /** The most photos that a location may have. */
  maxPhotos: whole,
});

/** The card is HTML. */
function sharedCardMethod(name: string) {
  return method(
    name,
    {
      LoginTrkId,
      UserId,
      PrfsnlUserId: id,
      ProfessionType: id,
      TableType: listing,
      /** Code of the screen that opened the last profile card. */
      Mode: integer(),
      LogMobileNo,
      Environment: integer(),
    },
    { form: 'escaped', slow: true },
  ).returns({ card: fact(string) });
}

export const GetShareFullProfessionalDetails = sharedCardMethod('GetShareFullProfessionalDetails');
export const GetOthersShareFullProfessionalDetails = sharedCardMethod(
  'GetOthersShareFullProfessionalDetails',
);

export const Follow = { follow: 1, unfollow: 2 } as const;
export type Follow = (typeof Follow)[keyof typeof Follow];

export const ManageUserPreferredProviders = method(
  'ManageUserPreferredProviders',
  {
    LoginTrkId,
    UserId,
    PreferedUserId: id,
    UserType: id,
    nPreferredFlag: oneOf(...Object.values(Follow)),
    TableType: listing,
    LogMobileNo,
  },
  { slow: true },
).returns();

/** Reports wrong details of the professional `RIDProfUserID`; each flag is a ticked box. */
export const ManageReportIncorrectData = method(
  'ManageReportIncorrectData',
  {
    LoginTrkId,
    UserId,
    RIDProfession: flag,
    RIDAddress: flag,
    RIDCity: flag,
    RIDPhoneNo: flag,
    RIDRemarks: text(2000),
    RIDProfUserID: id,
    Action: oneOf(0),
    ID: oneOf(0),
    LogMobileNo,
    RIDArea: flag,
    RIDName: flag,
  },
  { form: 'escaped' },
).returns();

/** How many professionals the user knows through friends. */
export const GetUserTovisCount = method(
  'GetUserTovisCount',
  { LoginTrkId, UserId, LogMobileNo },
  { slow: true, overlay: false },
).returns({ count: fact(whole) });

/** How many professionals the user knows directly. */
export const GetUserTovisDirctCount = method(
  'GetUserTovisDirctCount',
  { LoginTrkId, UserId, LogMobileNo },
  { slow: true, overlay: false },
).returns({ count: fact(whole) });

/** How many lakh professionals Kovira lists. */
export const GetProfessionalsConnectedCount = method(
  'GetProfessionalsConnectedCount',
  { UserId, LoginTrkId, LogMobileNo },
  { slow: true, overlay: false },
).returns({ count: fact(string) });

/** The same before anyone has signed in. */
export const GetLnchProfessionalsConnectedCount = method(
  'GetLnchProfessionalsConnectedCount',
  {},
  { form: 'empty', slow: true, login: false, overlay: false },
).returns({ count: fact(string) });
