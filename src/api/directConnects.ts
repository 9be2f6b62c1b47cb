/** The professionals whom the user knows directly, and listing a contact as one. */
import { keywordList } from './account.ts';
import { Listing } from './discovery.ts';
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
import { method, type RowsReply, type StatusReply } from './method.ts';
import { addressPart } from './places.ts';
import type { PlaceList } from './recommenders.ts';

export interface DirectConnectRow {
  /** User id. */
  PUI: number;
  /** Name. */
  PUN: string;
  /** Keywords, one text. */
  PSP: string;
  /** Above 0: the user follows this professional. */
  PF: number;
  /** Business locations; the list shows the first. */
  L: PlaceList;
  /** Title. */
  TTL: string;
  /** Business name. */
  BN: string;
  /** Phone number, may be empty. */
  PCON: string;
  /** Profession id. */
  PT: number;
  /** 1 or 2: the user recommends this professional. */
  ST: number;
  /** Average rating. */
  UR: number;
  /** Number of ratings. */
  RC: number;
  /** Picture address, may be empty. */
  IU: string;
  /** 2: a full-size picture exists. */
  IC: number;
  /** Whether the professional is registered or only listed. */
  T: Listing;
}

export const GetDirectConnectsInfo = method(
  'GetDirectConnectsInfo',
  { LoginTrkId, UserID, ProfessionType: oneOf(0), LogMobileNo },
  { slow: true },
).returnsTexts<RowsReply<DirectConnectRow> | readonly []>();

/** Switches "Recommend" on or off for one of the user's direct connects. */
export const UpdateSecurityType = method('UpdateSecurityType', {
  LoginTrkId,
  UserID,
  PrfsnlUserId: id,
  ProfessionType: id,
  SecurityType: flag,
  TableType: orText(oneOf(...Object.values(Listing))),
  LogMobileNo,
}).returnsTexts<StatusReply>();

export interface ContactWithoutProRow {
  /** Contact id. */
  I: number;
  /** Name in the phone book. */
  N: string;
  /** Mobile number. */
  M: string;
}

/** The user's contacts who can be listed as professionals. */
export const GetCntsWOPros = method(
  'GetCntsWOPros',
  { UserId, LoginTrkId, LogMobileNo },
  { form: 'escaped' },
).returnsTexts<RowsReply<ContactWithoutProRow>>();

/** Lists a contact as a professional. Only status "1" with failure "0" means that it was saved. */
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
).returnsTexts<readonly [status: string, failure?: string]>();
