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
import {
  type DataSet,
  type Json,
  method,
  type RequestOf,
  type RowsReply,
  type StatusReply,
} from './method.ts';
import { addressPart, type ProfessionRow } from './places.ts';
import { number, type Row, string } from './replies.ts';

/** One professional in a result list. */
export interface ProfessionalRow {
  /** User id. */
  UI: number;
  /** Name. */
  PN: string;
  /** Keywords, one text. */
  SP: string;
  /** Title. */
  TTL: string;
  /** Business locations; the lists show the first. */
  L: Json<LocationEntry[]>;
  /** Phone number, may be empty. */
  CON: string;
  /** The user's friends who recommend this professional. */
  PB: Json<RecommenderEntry[]>;
  /** How many people recommend this professional, friends or not. */
  TRec: number;
  /** Metres from the searched position. */
  LD: number;
  /** Business name. */
  BN: string;
  /** Above 0: the user follows this professional. */
  PF: number;
  /** About text. */
  SD: string;
  /** 2: a full-size picture exists. */
  IC: number;
  /** Average rating. */
  UR: number;
  /** Number of ratings. */
  RC: number;
  /** Picture address, may be empty. */
  IU: string;
  /** How the user knows this professional. */
  TAT: Relation;
}

export const Relation = { recommendedByFriends: 1, knownToUser: 2, other: 3 } as const;
export type Relation = (typeof Relation)[keyof typeof Relation];

export interface LocationEntry {
  /** City. */
  LC: string;
  /** Area. */
  A: string;
  /** Company name. */
  CN: string;
  /** Title at this location. */
  TTL: string;
  /** Contact numbers. */
  LCNJ: { LCNJ: string }[];
}

export interface RecommenderEntry {
  /** The friend's name. */
  PB: string;
  /** The friend's mobile number. */
  PBMN: string;
}

/** The profile card's head. */
export interface FullProfileRow {
  /** User id. */
  UI: number;
  /** Name. */
  PN: string;
  /** Keywords, one text. */
  SP: string;
  /** Phone number, may be empty. */
  CON: string;
  /** Profession id, 0 for someone who isn't a professional. */
  PT: number;
  /** Average rating. */
  UR: number;
  /** Number of ratings. */
  RC: number;
  /** Picture address, may be empty. */
  IU: string;
  /** Business name. */
  BN: string;
  /** Whether the professional is registered or only listed. */
  TT: Listing;
  /** About text. */
  SD: string;
  /** Above 0: the user follows this professional. */
  PF: number;
  /** Business locations. */
  L: Json<LocationEntry[]>;
  /** 2: a full-size picture exists. */
  IC: number;
  /** The user's friends who recommend this professional. */
  PB: Json<RecommenderEntry[]>;
  /** How many people recommend this professional, friends or not. */
  TRec: number;
}

export const Listing = { registered: 1, listedOnly: 2 } as const;
export type Listing = (typeof Listing)[keyof typeof Listing];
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

/** A category or sub-category. */
export interface CategoryRow {
  /** Name. */
  N: string;
}

/** A keyword of a sub-category. */
export interface CategoryKeywordRow {
  /** Profession id. */
  CI: number;
  /** Keyword id. */
  I: number;
  /** Keyword. */
  N: string;
}

export type SearchReply = readonly [status: string, rows?: Json<DataSet<ProfessionalRow>>, total?: string];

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
).returnsTexts<SearchReply>();

export type GlobalSearchRequest = RequestOf<typeof GetGlobalSearchResults>;

/** Desktop mode's search by name or keyword, within the profession `UserType` if there is one. */
export const GetSearchResults = method('GetSearchResults', BASIC_SEARCH_FIELDS, {
  form: 'escaped',
  slow: true,
}).returnsTexts<SearchReply>();

export type SuggestionRow = Pick<KeywordItem, 'label'>;

/** A profession's keywords and the names of its professionals. */
export const GetSpecNameAndProfName = method(
  'GetSpecNameAndProfName',
  { UserID, LoginTrkId, ProfessionId: id },
  { slow: true, overlay: false },
).returnsTexts<RowsReply<SuggestionRow>>();

/** Everybody whom the user's friends recommend. */
export const GetTovisProfessionalsWithData = method('GetTovisProfessionalsWithData', SEARCH_FIELDS, {
  form: 'escaped',
  slow: true,
}).returnsTexts<SearchReply>();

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
export const GetKeywordsForGlblSrch = method('GetKeywordsForGlblSrch', KEYWORD_FIELDS).returnsTexts<
  RowsReply<KeywordItem>
>();

/** The keywords of the list of all categories, whatever the text. */
export const GetKeywordsToDisplayGlblSrch = method(
  'GetKeywordsToDisplayGlblSrch',
  KEYWORD_FIELDS,
).returnsTexts<RowsReply<KeywordItem>>();

/** The professions that head the list of all categories. */
export const GetProfessionsMaster = method('GetProfessionsMaster', { UserID, LoginTrkId }).returnsTexts<
  RowsReply<ProfessionRow>
>();

export const CategoryLevel = { categories: 0, subCategories: 1, keywords: 2 } as const;
export type CategoryLevel = (typeof CategoryLevel)[keyof typeof CategoryLevel];

/** One level of the category tree: `CategoryKeywordRow`s on the keywords' level, `CategoryRow`s above it. */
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
).returnsTexts<readonly [status: string, rows?: Json<DataSet<CategoryRow> | DataSet<CategoryKeywordRow>>]>();

export type CategoryBrowseItem = RequestOf<typeof GetSearchByCategory>;

/** `Table1` holds the main location, if there is one; `d[2]` is the most photos a location may have. */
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
).returnsTexts<
  readonly [
    status: string,
    rows?: Json<DataSet<FullProfileRow> & { Table1: FullProfileLocationRow[] }>,
    maxPhotos?: string,
  ]
>();

/** `d[1]` is the business card as HTML. */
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
  ).returnsTexts<readonly [status: string, card?: string]>();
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
).returnsTexts<StatusReply>();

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
).returnsTexts<StatusReply>();

type CountReply = readonly [status: string, count?: string];

/** How many professionals the user knows through friends. */
export const GetUserTovisCount = method(
  'GetUserTovisCount',
  { LoginTrkId, UserId, LogMobileNo },
  { slow: true, overlay: false },
).returnsTexts<CountReply>();

/** How many professionals the user knows directly. */
export const GetUserTovisDirctCount = method(
  'GetUserTovisDirctCount',
  { LoginTrkId, UserId, LogMobileNo },
  { slow: true, overlay: false },
).returnsTexts<CountReply>();

/** How many lakh professionals Kovira lists. */
export const GetProfessionalsConnectedCount = method(
  'GetProfessionalsConnectedCount',
  { UserId, LoginTrkId, LogMobileNo },
  { slow: true, overlay: false },
).returnsTexts<CountReply>();

/** The same before anyone has signed in. */
export const GetLnchProfessionalsConnectedCount = method(
  'GetLnchProfessionalsConnectedCount',
  {},
  { form: 'empty', slow: true, login: false, overlay: false },
).returnsTexts<CountReply>();
