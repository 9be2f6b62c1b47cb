/** The professionals whom the user knows directly, and listing a contact as one. */
import { keywordList } from './account.ts';
import { Listing, listed } from './discovery.ts';
import {
  coordinate,
  flag,
  id,
  LoginTrkId,
  LogMobileNo,
  oneOf,
  orText,
  text,
  UserID,
  UserId,
} from './fields.ts';
import { method } from './method.ts';
import { addressPart } from './places.ts';
import { placeList } from './recommenders.ts';
import { number, type Row, readingTime, string, table, whole } from './replies.ts';

const DIRECT_CONNECT = {
  /** User id. */
  PUI: whole,
  /** Name. */
  PUN: string,
  /** Keywords, one text. */
  PSP: string,
  /** Above 0: the user follows this professional. */
  PF: number,
  /** Business locations; the list shows the first. */
  L: placeList,
  /** Title. */
  TTL: string,
  /** Business name. */
  BN: string,
  /** Phone number, may be empty. */
  PCON: string,
  /** Profession id. */
  PT: whole,
  /** 1 or 2: the user recommends this professional. */
  ST: number,
  /** Average rating. */
  UR: number,
  /** Number of ratings. */
  RC: whole,
  /** Picture address, may be empty. */
  IU: string,
  /** 2: a full-size picture exists. */
  IC: number,
  /** Whether the professional is registered or only listed. */
  T: listed,
  readAt: readingTime,
};
export type DirectConnectRow = Row<typeof DIRECT_CONNECT>;

export const GetDirectConnectsInfo = method(
  'GetDirectConnectsInfo',
  { LoginTrkId, UserID, ProfessionType: oneOf(0), LogMobileNo },
  { slow: true },
).returns({ connects: table(DIRECT_CONNECT) });

/** Switches "Recommend" on or off for one of the user's direct connects. */
export const UpdateSecurityType = method('UpdateSecurityType', {
  LoginTrkId,
  UserID,
  PrfsnlUserId: id,
  ProfessionType: id,
  SecurityType: flag,
  TableType: orText(oneOf(...Object.values(Listing))),
  LogMobileNo,
}).returns();

const CONTACT_WITHOUT_PRO = {
  /** Contact id. */
  I: whole,
  /** Name in the phone book. */
  N: string,
  /** Mobile number. */
  M: string,
};
export type ContactWithoutProRow = Row<typeof CONTACT_WITHOUT_PRO>;

/** The user's contacts who can be listed as professionals. */
export const GetCntsWOPros = method(
  'GetCntsWOPros',
  { UserId, LoginTrkId, LogMobileNo },
  { form: 'escaped' },
).returns({ contacts: table(CONTACT_WITHOUT_PRO) });

/** Lists a contact as a professional. */
export const InsertSelfProdessionalsDataNew = method(
  'InsertSelfProdessionalsDataNew',
  {
    UserID,
    LoginTrkId,
    ProType: oneOf(0),
    Keywords: keywordList,
    /** The contact's `I`. */
    ProfUserId: id,
    /** The ten digits, as a number. */
    Mobile: id,
    ProfUserName: text(50),
    LogMobileNo,
    Area: addressPart,
    City: addressPart,
    State: addressPart,
    Address: text(1000),
    Latitude: coordinate,
    Longitude: coordinate,
  },
  { form: 'escaped' },
).returns({ error: string });
