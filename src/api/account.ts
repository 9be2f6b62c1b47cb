/** Signing up and in, the user's own record, and listing a business. */
import type { FullProfileLocationRow, KeywordItem } from './discovery.ts';
import { type DataSet, type Json, method } from './method.ts';
import { HOME_ADDRESS_FIELDS, type HomeAddressRequest, type ProfessionRow } from './places.ts';

export interface RegistrationRequest {
  UserId: 0;
  /** Ten digits. */
  Mobile: string;
  Email: string;
  AcceptTAndC: 1;
  UpdNameFlag: 0;
}

/** Only `failure` "0" means that the code was sent. */
export type RegistrationReply = readonly [
  status: string,
  failure?: string,
  user?: string,
  /** "1": the number was registered before. */
  known?: string,
  /** The code's life in seconds. */
  life?: string,
];

/** Sends a one-time code to a number, known or new. */
export const ManageRegUserInfoNew16 = method<RegistrationRequest, RegistrationReply>(
  'ManageRegUserInfoNew16',
  ['UserId', 'Mobile', 'Email', 'AcceptTAndC', 'UpdNameFlag'],
  { login: false, overlay: false },
);

export interface ActivationRequest {
  /** The stored user id, a text. */
  UserId: string;
  OTP: string;
  MobileNo: string;
  RefMobileNo: '';
  /** The device's id; null in a browser. */
  RegID: string | null;
}

export type ActivationReply = readonly [
  /** "1": signed in. */
  status: string,
  unused?: string,
  /** The login, or what to tell the user when the code was refused. */
  login?: string,
  existingLogin?: string,
  existingEmail?: string,
  /** Above "0": a professional. */
  profession?: string,
];

/** Signs in with the code. */
export const ActivateUser26 = method<ActivationRequest, ActivationReply>(
  'ActivateUser26',
  ['UserId', 'OTP', 'MobileNo', 'RefMobileNo', 'RegID'],
  { login: false, overlay: false },
);

/** Which code is to be sent again. */
export const ResendMode = { registration: 0, numberChange: 1 } as const;
export type ResendMode = (typeof ResendMode)[keyof typeof ResendMode];

export type ResendReply = readonly [
  status: string,
  session?: string,
  /** What to tell the user when it was refused. */
  refusal?: string,
  /** The new code's life in seconds. */
  life?: string,
];

export const ResendOTPInfo16 = method<{ MobileNo: string; Mode: ResendMode }, ResendReply>(
  'ResendOTPInfo16',
  ['LoginTrkId', 'MobileNo', 'Mode', 'UserID'],
  { login: false, session: true },
);

/** The user's own record. */
export interface UserDetailsRow {
  /** Name, empty until the user gave one. */
  N: string;
  /** Profession as the user typed it. */
  UCN: string;
  /** Mobile number. */
  M: string;
  /** E-mail address. */
  E: string;
  /** About text. */
  SD: string;
  /** Gender: "M", "F" or empty. */
  G: string;
  /** Picture address, may be empty. */
  UIP: string;
  /** 2: a full-size copy of the picture exists. */
  IC: number;
  /** Profession id, 0 for a plain user. */
  UT: number;
  /** 1: the user has a home address. */
  ISL: number;
  /** How many friends the user has. */
  FC: number;
  /** How many friends and friends' friends. */
  FAFC: number;
}

/** The main business address: the profile card's fields, and two of its own. */
export interface BusinessLocationRow extends FullProfileLocationRow {
  /** Pincode. */
  ULP: string;
  /** 1: the place came from the position or the map. */
  ULCL: number;
}

export interface UserRecord extends DataSet<UserDetailsRow> {
  /** The user's profession; none for a plain user. */
  Table1: { PID: number; PNAME: string }[];
  Table2: KeywordItem[];
  /** None without a main address. */
  Table3: BusinessLocationRow[];
}

export type UserDetailsReply = readonly [
  status: string,
  session?: string,
  professions?: Json<DataSet<ProfessionRow>>,
  user?: Json<UserRecord>,
  unused?: string,
  searchProfessions?: Json<DataSet<ProfessionRow>>,
];

export const GetUserDetails_21 = method<{ IsNewApk: 1 }, UserDetailsReply>(
  'GetUserDetails_21',
  ['UserId', 'LoginTrkId', 'IsNewApk', 'LogMobileNo'],
  // The sign-in waits for it: without the record the app would ask again for what it knows.
  { slow: true },
);

/** Saves the home address found after a listing. */
export const InsertUserAddress = method<HomeAddressRequest, readonly [status: string, session?: string]>(
  'InsertUserAddress',
  HOME_ADDRESS_FIELDS,
  { form: 'escaped' },
);

/** Saves what the onboarding asks for. */
export const InsertUserNameAndAddress = method<
  HomeAddressRequest & { UName: string },
  readonly [status: string, session?: string]
>('InsertUserNameAndAddress', [...HOME_ADDRESS_FIELDS, 'UName'], { form: 'escaped', slow: true });

export interface ListingRequest {
  UserName: string;
  /** Profession id; 9 when the typed profession isn't in the list. */
  ProfessionType: number;
  BusnsName: string;
  Title: string;
  Mobile: string;
  Email: '';
  /** Contact numbers, separated by commas. */
  ContactNo: string;
  Address: string;
  Area: string;
  City: string;
  State: string;
  /** The three before in one line. */
  StateCityArea: string;
  LandMark: string;
  SelfDesc: '';
  /** Empty, or "0.0", when unknown. */
  ELatitude: number | string;
  ELongitude: number | string;
  Pincode: string;
  /** Above 0: the place came from the position or the map. */
  CurrLctnFlag: number;
  UpdateFlag: 0;
  LAutoID: 0;
  /** Keywords as `keywordText` writes them. */
  SpcltztnInfo: string;
  /** The profession as typed. */
  ProfCategoryName: string;
}

/** Makes the user a professional. Only status "1" with failure "0" means that it was saved. */
export const ManageUTPUserDetails = method<ListingRequest, readonly [status: string, failure?: string]>(
  'ManageUTPUserDetails',
  [
    'LoginTrkId',
    'UserId',
    'UserName',
    'ProfessionType',
    'BusnsName',
    'Title',
    'Mobile',
    'Email',
    'ContactNo',
    'Address',
    'Area',
    'City',
    'State',
    'StateCityArea',
    'LandMark',
    'SelfDesc',
    'ELatitude',
    'ELongitude',
    'Pincode',
    'CurrLctnFlag',
    'UpdateFlag',
    'LAutoID',
    'SpcltztnInfo',
    'LogMobileNo',
    'ProfCategoryName',
  ],
  { form: 'escaped' },
);

const COLUMN = '$WXMColSep$';
const ROW = '$WXMRowSep$';

/** Chosen keywords as one text. A typed keyword has the ids 0 and 0 and gets its own from the server. */
export function keywordText(keywords: readonly KeywordItem[]): string {
  const clean = (label: string) => label.replaceAll(COLUMN, ' ').replaceAll(ROW, ' ');
  return keywords.map(({ PID, SID, label }) => [PID, SID, clean(label)].join(COLUMN)).join(ROW);
}

export function readKeywords(text: string): KeywordItem[] {
  if (text === '') return [];
  return text.split(ROW).map((row) => {
    const [profession, keyword, label = ''] = row.split(COLUMN);
    return { PID: Number(profession) || 0, SID: Number(keyword) || 0, label };
  });
}

export const DeleteUserProfileImage = method<object, readonly [status: string]>(
  'DeleteUserProfileImage',
  ['LoginTrkId', 'UserID', 'LogMobileNo'],
  { form: 'escaped' },
);
