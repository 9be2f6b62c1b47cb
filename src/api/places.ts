/** Professions, home addresses and business locations. */
import { coordinate, id, LoginTrkId, LogMobileNo, oneOf, type Sent, text, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { bareList, number, type Row, rows, string, table, unused, whole } from './replies.ts';

/** The user's profession id, 0 for none. */
export const GetUserProfessionType = method('GetUserProfessionType', {
  UserID,
  LoginTrkId,
  LogMobileNo,
}).returns({ profession: whole });

export const PROFESSION = {
  /** Profession id. */
  PID: whole,
  /** Profession name. */
  PN: string,
  /** 1: a professional of this kind needs a keyword. */
  IM: number,
};
export type ProfessionRow = Row<typeof PROFESSION>;

/** The professions with an id of their own. */
export const Profession = { doctor: 7, other: 9 } as const;

/** All professions; the listing wizard asks with mode 1. */
export const GetAllProfessions_21 = method(
  'GetAllProfessions_21',
  { UserID, LoginTrkId, Mode: oneOf(1) },
  { login: false },
).returns({ professions: table(PROFESSION) });

const HOME_ADDRESS = {
  /** Area. */
  A: string,
  /** City. */
  C: string,
  /** State. */
  S: string,
  /** Street address. */
  AD: string,
  /** Pincode. */
  P: string,
  /** Latitude. */
  LA: string,
  /** Longitude. */
  LD: string,
};
export type HomeAddressRow = Row<typeof HOME_ADDRESS>;

/** One row, or none while the user has no home address. */
export const GetUserAddress = method('GetUserAddress', { UserID, LoginTrkId, LogMobileNo }).returns({
  addresses: table(HOME_ADDRESS),
});

/** A field with the name of an area, a city or a state. */
export const addressPart = text(100);

export const HOME_ADDRESS_FIELDS = {
  LoginTrkId,
  UserId,
  Area: addressPart,
  City: addressPart,
  State: addressPart,
  Pincode: text(20),
  Address: text(1000),
  Latitude: coordinate,
  Longitude: coordinate,
  LogMobileNo,
};

export type HomeAddressRequest = Sent<typeof HOME_ADDRESS_FIELDS>;

/** Changes the home address from its own panel. */
export const ManageUserAddress = method('ManageUserAddress', HOME_ADDRESS_FIELDS, {
  form: 'escaped',
}).returns();

const LOCATION_IMAGE = {
  /** Picture id. */
  ID: whole,
  /** Picture address. */
  IP: string,
  /** 2: a full-size copy exists. */
  IC: number,
};
export type LocationImageRow = Row<typeof LOCATION_IMAGE>;

/** A business location. */
const USER_LOCATION = {
  /** Location id. */
  LID: whole,
  /** Business name. */
  CN: string,
  /** Title or designation. */
  TTL: string,
  /** Address line. */
  LA: string,
  /** Landmark. */
  LM: string,
  /** Area. */
  A: string,
  /** City. */
  LC: string,
  /** State. */
  LS: string,
  /** Pincode. */
  PIN: string,
  /** Contact numbers, separated by commas. */
  LCN: string,
  /** The same numbers one by one. */
  LCNJ: rows({ LCNJ: string }),
  /** Pictures. */
  LI: rows(LOCATION_IMAGE),
  /** 1: the place came from the position or the map. */
  CLF: number,
  LAT: string,
  LON: string,
};
export type UserLocationRow = Row<typeof USER_LOCATION>;

/** The main address comes first. Each location may have so many pictures. */
const LOCATIONS = { locations: bareList(USER_LOCATION), pictureLimit: whole };

/** The user's own locations. */
export const GetUserLocationsDetailsNew = method('GetUserLocationsDetailsNew', {
  LoginTrkId,
  UserID,
  LctnUserID: id,
  LogMobileNo,
}).returns(LOCATIONS);

/** A professional's locations for the profile card; the table type is a `Listing`. */
export const GetUserLocationsInfo = method('GetUserLocationsInfo', {
  LoginTrkId,
  UserID,
  LctnUserID: id,
  LogMobileNo,
  TableType: id,
}).returns(LOCATIONS);

export const GetLocationsImageDetails = method('GetLocationsImageDetails', {
  LoginTrkId,
  UserID,
  LocationID: id,
  LogMobileNo,
}).returns({ pictures: table(LOCATION_IMAGE), pictureLimit: whole });

/** Registers a location's picture: a new one, or one in place of `LIAutoID`. Its file is uploaded to folder + name. */
export const InsertUserLocationImages = method(
  'InsertUserLocationImages',
  { LoginTrkId, UserID, LocationId: id, LIAutoID: id, ImageExtension: text(10), LogMobileNo },
  { form: 'escaped' },
).returns({ unused, folder: string, name: string }, ({ status, folder, name }) =>
  Boolean(status === '1' && folder && name),
);

export const DeleteUserLocationImages = method(
  'DeleteUserLocationImages',
  { LoginTrkId, UserID, LIAutoId: id, LocationId: id, LogMobileNo },
  { form: 'escaped' },
).returns();
