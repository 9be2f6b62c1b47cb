/** Finding a professional: search, categories, the profile card, following and the home counts. */
import { type DataSet, type Json, method } from './method.ts';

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

/** The profile card's main business location. */
export interface FullProfileLocationRow {
  /** Location id. */
  ULI: number;
  /** Title or designation. */
  ULT: string;
  /** Business name. */
  ULCN: string;
  /** Address. */
  ULA: string;
  /** Landmark. */
  ULL: string;
  /** Area. */
  ULAR: string;
  /** City. */
  ULC: string;
  /** State. */
  ULS: string;
  /** Latitude. */
  ULLA: string;
  /** Longitude. */
  ULLO: string;
  /** Contact numbers, separated by commas. */
  ULCON: string;
}

export interface KeywordItem {
  /** Keyword. */
  label: string;
  /** Profession id. */
  PID: number;
  /** Keyword id. */
  SID: number;
}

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

export interface GlobalSearchRequest {
  /** The searched text, written by `EncryptString`. */
  Specialization: string;
  City: string;
  Area: string;
  /** The searched text again. */
  ProvName: string;
  /** Profession id of the keyword; -1 when the text is no keyword. */
  UserType: number;
  Latitude: string;
  Longitude: string;
  State: string;
  LatLongFlag: 1;
  ExtendedSrch: 0;
  /** Keyword id, 0 for none. */
  GlobalProTypeID: number;
  /** The app's version number. */
  IsNewApk: number;
}

export type SearchReply = readonly [status: string, rows?: Json<DataSet<ProfessionalRow>>, total?: string];

const searchFields = [
  'LoginTrkId',
  'UserID',
  'Specialization',
  'City',
  'Area',
  'ProvName',
  'UserType',
  'Latitude',
  'Longitude',
  'State',
  'LatLongFlag',
  'ExtendedSrch',
  'GlobalProTypeID',
  'LogMobileNo',
] as const;

export const GetGlobalSearchResults = method<GlobalSearchRequest, SearchReply>(
  'GetGlobalSearchResults',
  [...searchFields, 'IsNewApk'],
  { form: 'escaped', slow: true },
);

/** The same fields with nothing to search for. */
export type FriendsSearchRequest = Omit<GlobalSearchRequest, 'ExtendedSrch' | 'IsNewApk'> & {
  ExtendedSrch: 1;
};

/** Everybody whom the user's friends recommend. */
export const GetTovisProfessionalsWithData = method<FriendsSearchRequest, SearchReply>(
  'GetTovisProfessionalsWithData',
  searchFields,
  { form: 'escaped', slow: true },
);

export interface KeywordListRequest {
  ProfessionId: 0;
  /** What the search box holds. */
  strName: string;
  TableType: 2;
}

type KeywordReply = readonly [status: string, rows?: Json<DataSet<KeywordItem>>];

/** The keywords that fit the typed text. */
export const GetKeywordsForGlblSrch = method<KeywordListRequest, KeywordReply>('GetKeywordsForGlblSrch', [
  'UserID',
  'LoginTrkId',
  'ProfessionId',
  'strName',
  'LogMobileNo',
  'TableType',
]);

export const CategoryLevel = { categories: 0, subCategories: 1, keywords: 2 } as const;
export type CategoryLevel = (typeof CategoryLevel)[keyof typeof CategoryLevel];

/** One step of the category tree; `+` travels as `$KVPlus$` (see `hidePlus`). */
export interface CategoryBrowseItem {
  Type: CategoryLevel;
  /** Category name, '' on the first level. */
  CN: string;
  /** Sub-category name, '' on the first two levels. */
  SCN: string;
}

/** The rows are `CategoryKeywordRow`s on the level of the keywords, `CategoryRow`s above it. */
export const GetSearchByCategory = method<
  CategoryBrowseItem,
  readonly [status: string, rows?: Json<DataSet<CategoryRow> | DataSet<CategoryKeywordRow>>]
>('GetSearchByCategory', ['LoginTrkId', 'UserId', 'Type', 'CN', 'SCN'], {
  form: 'escaped',
  slow: true,
});

export function hidePlus(name: string): string {
  return name.replaceAll('+', '$KVPlus$');
}

export function showPlus(name: string): string {
  return name.replaceAll('$KVPlus$', '+');
}

export interface FullProfileRequest {
  PrfsnlUserId: number;
  ProfessionType: number;
  TableType: Listing;
  /** Code of the screen that opens the card. */
  Mode: number;
}

/** `Table1` holds the main location, if there is one; `d[2]` is the most photos a location may have. */
export const GetFullProfessionalDetails = method<
  FullProfileRequest,
  readonly [
    status: string,
    rows?: Json<DataSet<FullProfileRow> & { Table1: FullProfileLocationRow[] }>,
    maxPhotos?: string,
  ]
>(
  'GetFullProfessionalDetails',
  ['LoginTrkId', 'UserId', 'PrfsnlUserId', 'ProfessionType', 'TableType', 'Mode', 'LogMobileNo'],
  { form: 'escaped', slow: true },
);

export const Follow = { follow: 1, unfollow: 2 } as const;
export type Follow = (typeof Follow)[keyof typeof Follow];

export interface FollowRequest {
  PreferedUserId: number;
  UserType: number;
  nPreferredFlag: Follow;
  TableType: Listing;
}

export const ManageUserPreferredProviders = method<
  FollowRequest,
  readonly [status: string, session?: string]
>(
  'ManageUserPreferredProviders',
  ['LoginTrkId', 'UserId', 'PreferedUserId', 'UserType', 'nPreferredFlag', 'TableType', 'LogMobileNo'],
  { slow: true },
);

type Tick = 0 | 1;

export interface IncorrectDataReport {
  RIDProfession: Tick;
  RIDAddress: Tick;
  RIDCity: Tick;
  RIDPhoneNo: Tick;
  RIDRemarks: string;
  /** The professional whose details are wrong. */
  RIDProfUserID: number;
  Action: 0;
  ID: 0;
  RIDArea: Tick;
  RIDName: Tick;
}

export const ManageReportIncorrectData = method<
  IncorrectDataReport,
  readonly [status: string, session?: string]
>(
  'ManageReportIncorrectData',
  [
    'LoginTrkId',
    'UserId',
    'RIDProfession',
    'RIDAddress',
    'RIDCity',
    'RIDPhoneNo',
    'RIDRemarks',
    'RIDProfUserID',
    'Action',
    'ID',
    'LogMobileNo',
    'RIDArea',
    'RIDName',
  ],
  { form: 'escaped' },
);

type CountReply = readonly [status: string, count?: string];

/** How many professionals the user knows through friends. */
export const GetUserTovisCount = method<object, CountReply>(
  'GetUserTovisCount',
  ['LoginTrkId', 'UserId', 'LogMobileNo'],
  { slow: true, overlay: false },
);

/** How many professionals the user knows directly. */
export const GetUserTovisDirctCount = method<object, CountReply>(
  'GetUserTovisDirctCount',
  ['LoginTrkId', 'UserId', 'LogMobileNo'],
  { slow: true, overlay: false },
);

/** How many lakh professionals Kovira lists. */
export const GetProfessionalsConnectedCount = method<object, CountReply>(
  'GetProfessionalsConnectedCount',
  ['UserId', 'LoginTrkId', 'LogMobileNo'],
  { slow: true, overlay: false },
);

/** The same before anyone has signed in. */
export const GetLnchProfessionalsConnectedCount = method<object, CountReply>(
  'GetLnchProfessionalsConnectedCount',
  [],
  { form: 'empty', slow: true, login: false, overlay: false },
);
