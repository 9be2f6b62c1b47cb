/** A professional's clients. */
import { flag, id, LoginTrkId, LogMobileNo, packed, text, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { number, type Row, string, table, unused } from './replies.ts';

export const MOST_CLIENTS = 10_000;

const CLIENT = {
  ID: number,
  /** The name. */
  DN: string,
  /** The mobile number, ten digits. */
  MN: string,
  /** The e-mail address. */
  E: string,
  /** Notes. */
  N: string,
  /** The picture's URL; empty for none. */
  IM: string,
  /** 2 when the picture also exists in full size. */
  IC: number,
};
export type ClientRow = Row<typeof CLIENT>;

export const GetProfClientInfo = method(
  'GetProfClientInfo',
  { UserId, LoginTrkId, LogMobileNo },
  { slow: true },
).returns({ clients: table(CLIENT, 'any status') });

export const DeleteProfClientInfo = method('DeleteProfClientInfo', {
  UserID,
  LoginTrkId,
  nAutoID: id,
  LogMobileNo,
}).returns({ error: string });

export const ManageProfClientInfo = method(
  'ManageProfClientInfo',
  {
    LoginTrkId,
    UserId,
    /** 0 removes the picture. 1 keeps it until an upload replaces it. */
    nWithImage: flag,
    Notes: text(512),
    Mobile: text(10),
    ClientName: text(50),
    Email: text(255),
    /** With its dot; empty without a picture. */
    ImgExt: text(10),
    /** 0 for a new client. */
    AutoID: id,
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({ unused, picturePath: string });

export const AddSlctedMblCntctsAsClients = method(
  'AddSlctedMblCntctsAsClients',
  {
    LoginTrkId,
    UserId,
    ClientInfo: packed({ ID: id, DN: text(50), MN: text(10) }, MOST_CLIENTS),
    LogMobileNo,
  },
  { form: 'escaped', large: true },
).returns();
