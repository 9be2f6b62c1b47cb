/** Professions, home addresses and business locations. */
import { type DataSet, type Json, method } from './method.ts';

/** The user's profession id, "0" for none. */
export const GetUserProfessionType = method<object, readonly [status: string, profession?: string]>(
  'GetUserProfessionType',
  ['UserID', 'LoginTrkId', 'LogMobileNo'],
);

export interface ProfessionRow {
  /** Profession id. */
  PID: number;
  /** Profession name. */
  PN: string;
  /** 1: a professional of this kind needs a keyword. */
  IM: number;
}

/** The professions with an id of their own. */
export const Profession = { doctor: 7, other: 9 } as const;

/** All professions; the listing wizard asks with mode 1. */
export const GetAllProfessions_21 = method<
  { Mode: 1 },
  readonly [status: string, professions?: Json<DataSet<ProfessionRow>>]
>('GetAllProfessions_21', ['UserID', 'LoginTrkId', 'Mode'], { login: false });

export interface HomeAddressRow {
  /** Area. */
  A: string;
  /** City. */
  C: string;
  /** State. */
  S: string;
  /** Street address. */
  AD: string;
  /** Pincode. */
  P: string;
  /** Latitude. */
  LA: string;
  /** Longitude. */
  LD: string;
}

/** One row, or none while the user has no home address. */
export const GetUserAddress = method<
  object,
  readonly [status: string, address?: Json<DataSet<HomeAddressRow>>]
>('GetUserAddress', ['UserID', 'LoginTrkId', 'LogMobileNo']);

export interface HomeAddressRequest {
  Area: string;
  City: string;
  State: string;
  Pincode: string;
  Address: string;
  /** Empty, or "0.0", when unknown. */
  Latitude: number | string;
  Longitude: number | string;
}

export const HOME_ADDRESS_FIELDS = [
  'LoginTrkId',
  'UserId',
  'Area',
  'City',
  'State',
  'Pincode',
  'Address',
  'Latitude',
  'Longitude',
  'LogMobileNo',
] as const;

/** Changes the home address from its own panel. */
export const ManageUserAddress = method<HomeAddressRequest, readonly [status: string, session?: string]>(
  'ManageUserAddress',
  HOME_ADDRESS_FIELDS,
  { form: 'escaped' },
);

export interface LocationImageRow {
  /** Picture id. */
  ID: number;
  /** Picture address. */
  IP: string;
  /** 2: a full-size copy exists. */
  IC: number;
}

/** A business location. */
export interface UserLocationRow {
  /** Location id. */
  LID: number;
  /** Business name. */
  CN: string;
  /** Title or designation. */
  TTL: string;
  /** Address line. */
  LA: string;
  /** Landmark. */
  LM: string;
  /** Area. */
  A: string;
  /** City. */
  LC: string;
  /** State. */
  LS: string;
  /** Pincode. */
  PIN: string;
  /** Contact numbers, separated by commas. */
  LCN: string;
  /** The same numbers one by one. */
  LCNJ: { LCNJ: string }[];
  /** Pictures. */
  LI: LocationImageRow[];
  /** 1: the place came from the position or the map. */
  CLF: number;
  LAT: string;
  LON: string;
}

/** The locations as a bare list, the main address first, and how many pictures each may have. */
export type LocationsReply = readonly [
  status: string,
  locations?: Json<UserLocationRow[]>,
  pictureLimit?: string,
];

/** The user's own locations. */
export const GetUserLocationsDetailsNew = method<{ LctnUserID: number | string }, LocationsReply>(
  'GetUserLocationsDetailsNew',
  ['LoginTrkId', 'UserID', 'LctnUserID', 'LogMobileNo'],
);

/** A professional's locations for the profile card; the table type is a `Listing`. */
export const GetUserLocationsInfo = method<{ LctnUserID: number; TableType: number }, LocationsReply>(
  'GetUserLocationsInfo',
  ['LoginTrkId', 'UserID', 'LctnUserID', 'LogMobileNo', 'TableType'],
);

export const GetLocationsImageDetails = method<
  { LocationID: number },
  readonly [status: string, pictures?: Json<DataSet<LocationImageRow>>, pictureLimit?: string]
>('GetLocationsImageDetails', ['LoginTrkId', 'UserID', 'LocationID', 'LogMobileNo']);

/** Registers a location's picture: a new one, or one in place of `LIAutoID`. Its file is uploaded to folder + name. */
export const InsertUserLocationImages = method<
  { LocationId: number; LIAutoID: number; ImageExtension: string },
  readonly [status: string, session?: string, folder?: string, name?: string]
>(
  'InsertUserLocationImages',
  ['LoginTrkId', 'UserID', 'LocationId', 'LIAutoID', 'ImageExtension', 'LogMobileNo'],
  { form: 'escaped' },
);

export const DeleteUserLocationImages = method<
  { LIAutoId: number; LocationId: number },
  readonly [status: string]
>('DeleteUserLocationImages', ['LoginTrkId', 'UserID', 'LIAutoId', 'LocationId', 'LogMobileNo'], {
  form: 'escaped',
});
