/** Signing up and in, the user's own record, and listing a business. */
import type { FullProfileLocationRow, KeywordItem } from './discovery.ts';
import {
  coordinate,
  id,
  integer,
  LoginTrkId,
  LogMobileNo,
  nullable,
  oneOf,
  pack,
  packed,
  text,
  UserID,
  UserId,
} from './fields.ts';
import { type DataSet, type Json, method, type RequestOf, type StatusReply } from './method.ts';
import { addressPart, HOME_ADDRESS_FIELDS, type ProfessionRow } from './places.ts';

const mobile = text(10);
const personName = text(50);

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
export const ManageRegUserInfoNew16 = method(
  'ManageRegUserInfoNew16',
  { UserId: oneOf(0), Mobile: mobile, Email: text(100), AcceptTAndC: oneOf(1), UpdNameFlag: oneOf(0) },
  { login: false, overlay: false, sendsCode: true },
).returnsTexts<RegistrationReply>();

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
export const ActivateUser26 = method(
  'ActivateUser26',
  {
    UserId: id,
    OTP: text(10),
    MobileNo: mobile,
    RefMobileNo: oneOf(''),
    /** The device's id; null in a browser. */
    RegID: nullable(text(200)),
  },
  { login: false, overlay: false },
).returnsTexts<ActivationReply>();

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

export const ResendOTPInfo16 = method(
  'ResendOTPInfo16',
  { LoginTrkId, MobileNo: mobile, Mode: oneOf(...Object.values(ResendMode)), UserID },
  { login: false, session: true, sendsCode: true },
).returnsTexts<ResendReply>();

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

export const GetUserDetails_21 = method(
  'GetUserDetails_21',
  { UserId, LoginTrkId, IsNewApk: oneOf(1), LogMobileNo },
  { slow: true },
).returnsTexts<UserDetailsReply>();

/** Saves the home address found after a listing. */
export const InsertUserAddress = method('InsertUserAddress', HOME_ADDRESS_FIELDS, {
  form: 'escaped',
}).returnsTexts<StatusReply>();

/** Saves what the onboarding asks for. */
export const InsertUserNameAndAddress = method(
  'InsertUserNameAndAddress',
  { ...HOME_ADDRESS_FIELDS, UName: personName },
  { form: 'escaped', slow: true },
).returnsTexts<StatusReply>();

/** A field of chosen keywords, as `keywordText` writes them. */
export const keywordList = packed({ PID: id, SID: id, label: text(100) }, 200);

/** A typed keyword has the ids 0 and 0 and gets its own from the server. */
export function keywordText(keywords: readonly KeywordItem[]): string {
  return pack(keywords.map(({ PID, SID, label }) => [PID || 0, SID || 0, label]));
}

export const LISTING_FIELDS = {
  LoginTrkId,
  UserId,
  UserName: personName,
  /** Profession id; 9 when the typed profession isn't in the list. */
  ProfessionType: integer(),
  BusnsName: text(75),
  Title: text(75),
  Mobile: mobile,
  Email: oneOf(''),
  /** Contact numbers, separated by commas. */
  ContactNo: text(255),
  Address: text(1000),
  Area: addressPart,
  City: addressPart,
  State: addressPart,
  /** The previous three in one line. */
  StateCityArea: text(310),
  LandMark: text(100),
  SelfDesc: oneOf(''),
  ELatitude: coordinate,
  ELongitude: coordinate,
  Pincode: text(20),
  /** Desktop mode: 1 for a place from the position, 2 for one from the map. Phones send 0. */
  CurrLctnFlag: integer(),
  UpdateFlag: oneOf(0),
  LAutoID: oneOf(0),
  SpcltztnInfo: keywordList,
  LogMobileNo,
  /** The profession as typed. */
  ProfCategoryName: text(75),
};

/** Makes the user a professional. Only status "1" with failure "0" means that it was saved. */
export const ManageUTPUserDetails = method('ManageUTPUserDetails', LISTING_FIELDS, {
  form: 'escaped',
}).returnsTexts<readonly [status: string, failure?: string]>();

export type ListingRequest = RequestOf<typeof ManageUTPUserDetails>;

export const DeleteUserProfileImage = method(
  'DeleteUserProfileImage',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped' },
).returnsTexts<StatusReply>();
