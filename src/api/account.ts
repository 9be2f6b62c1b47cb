/** Signing up and in, the user's own record, and listing a business. */
import { FULL_PROFILE_LOCATION, KEYWORD_ITEM, type KeywordItem } from './discovery.ts';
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
import { isNotRefused, method, type ReplyOf, type RequestOf } from './method.ts';
import { addressPart, HOME_ADDRESS_FIELDS, PROFESSION } from './places.ts';
import { fact, maybe, number, type Row, rows, string, table, tables, unused, whole } from './replies.ts';

const mobile = text(10);
const personName = text(50);

/** Sends a one-time code to a number, known or new. */
export const ManageRegUserInfoNew16 = method(
  'ManageRegUserInfoNew16',
  { UserId: oneOf(0), Mobile: mobile, Email: text(100), AcceptTAndC: oneOf(1), UpdNameFlag: oneOf(0) },
  { login: false, overlay: false, sendsCode: true },
).returns(
  {
    error: string,
    user: string,
    wasRegistered: unused,
    /** The code's life in seconds. */
    life: whole,
  },
  // The status says nothing.
  ({ error }) => error === '0',
);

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
).returns({
  session: unused,
  /** The login, or what to tell the user when the code was refused. */
  login: string,
  existingLogin: unused,
  existingEmail: unused,
  /** Above 0: a professional. */
  profession: whole,
});
export type ActivationReply = ReplyOf<typeof ActivateUser26>;

/** Which code is to be sent again. */
export const ResendMode = { registration: 0, numberChange: 1 } as const;
export type ResendMode = (typeof ResendMode)[keyof typeof ResendMode];

export const ResendOTPInfo16 = method(
  'ResendOTPInfo16',
  { LoginTrkId, MobileNo: mobile, Mode: oneOf(...Object.values(ResendMode)), UserID },
  { login: false, session: true, sendsCode: true },
).returns({
  session: maybe(string),
  /** What to tell the user when it was refused. */
  reason: maybe(string),
  /** The new code's life in seconds. */
  life: whole,
});

/** The user's own record. */
export const USER = {
  /** Name, empty until the user gave one. */
  N: string,
  /** Profession as the user typed it. */
  UCN: string,
  /** Mobile number. */
  M: string,
  /** E-mail address. */
  E: string,
  /** About text. */
  SD: string,
  /** Gender: "M", "F" or empty. */
  G: string,
  /** Picture address, may be empty. */
  UIP: string,
  /** 2: a full-size copy of the picture exists. */
  IC: number,
  /** Profession id, 0 for a plain user. */
  UT: whole,
  /** 1: the user has a home address. */
  ISL: number,
  /** How many friends the user has. */
  FC: whole,
  /** How many friends and friends' friends. */
  FAFC: whole,
};
export type UserDetailsRow = Row<typeof USER>;

/** The main business address: the profile card's fields, and two of its own. */
const BUSINESS_LOCATION = {
  ...FULL_PROFILE_LOCATION,
  /** Pincode. */
  ULP: string,
  /** 1: the place came from the position or the map. */
  ULCL: number,
};
export type BusinessLocationRow = Row<typeof BUSINESS_LOCATION>;

export const GetUserDetails_21 = method('GetUserDetails_21', {
  UserId,
  LoginTrkId,
  IsNewApk: oneOf(1),
  LogMobileNo,
}).returns({
  session: unused,
  professions: table(PROFESSION, 'any status'),
  record: fact(
    tables(
      {
        Table: rows(USER),
        /** The user's profession; none for a plain user. */
        Table1: rows({ PID: whole, PNAME: string }),
        /** The user's keywords. */
        Table2: rows(KEYWORD_ITEM),
        /** None without a main address. */
        Table3: rows(BUSINESS_LOCATION),
      },
      'any status',
    ),
  ),
  unused,
  /** The same professions, for the search screens. */
  searchProfessions: table(PROFESSION, 'any status'),
});

export type UserRecord = ReplyOf<typeof GetUserDetails_21>['record'];

/** Saves the home address found after a listing. */
export const InsertUserAddress = method('InsertUserAddress', HOME_ADDRESS_FIELDS, {
  form: 'escaped',
}).returns();

/** Saves what the onboarding asks for. */
export const InsertUserNameAndAddress = method(
  'InsertUserNameAndAddress',
  { ...HOME_ADDRESS_FIELDS, UName: personName },
  { form: 'escaped', slow: true },
).returns({}, isNotRefused);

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

/** Makes the user a professional. */
export const ManageUTPUserDetails = method('ManageUTPUserDetails', LISTING_FIELDS, {
  form: 'escaped',
}).returns({ error: string });

export type ListingRequest = RequestOf<typeof ManageUTPUserDetails>;

export const DeleteUserProfileImage = method(
  'DeleteUserProfileImage',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped' },
).returns();
