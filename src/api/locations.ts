/** A professional's further business locations, and the lists of states, cities and areas. */
import { coordinate, flag, id, LoginTrkId, LogMobileNo, oneOf, text, UserID } from './fields.ts';
import { method, type RequestOf } from './method.ts';
import { addressPart } from './places.ts';
import { number, type Row, string, table, whole } from './replies.ts';

/**
 * Sent as `nAction`. The save accepts exactly these values, so a new action added here is accepted
 * there as well.
 */
export const LocationAction = { add: 0, update: 1, remove: 2 } as const;

/**
 * Adds, changes or removes a location, as `nAction` tells; all three send the same fields. The
 * reply has no slot named `error`, so the default rule judges it by status alone: "1" is a success
 * whatever `location` holds.
 */
export const ManageUserLocationsNew = method(
  'ManageUserLocationsNew',
  {
    LoginTrkId,
    UserID,
    nAction: oneOf(...Object.values(LocationAction)),
    nLAutoID: id,
    strLAddress: text(1000),
    strLCity: addressPart,
    strLArea: addressPart,
    strLCompanyName: text(255),
    strLLandMark: text(100),
    nStrLatitude: coordinate,
    nStrLongitude: coordinate,
    strState: addressPart,
    /** Separated by commas. */
    strContactNumbers: text(255),
    /** 1: the place was just taken from the position or the map. */
    nCoordinates: flag,
    /** 0: an update keeps the stored place. */
    nUptFlag: flag,
    Title: text(75),
    PinCode: text(20),
    LogMobileNo,
  },
  { form: 'escaped', overlay: false },
).returns({ location: whole });

export type UserLocationSaveRequest = RequestOf<typeof ManageUserLocationsNew>;

/**
 * An area has only its name, while states and cities also carry a number. The save above takes all
 * three as names, not numbers.
 */
const AREA = { label: string };
const STATE = { SUT_ID: number, label: string };
const CITY = { CID: number, label: string };
export type StateRow = Row<typeof STATE>;
export type CityRow = Row<typeof CITY>;
export type AreaRow = Row<typeof AREA>;

export const GetAllStatesMaster = method('GetAllStatesMaster', {
  UserID,
  LoginTrkId,
  LogMobileNo,
}).returns({ states: table(STATE, 'any status') });

/**
 * The cities of one state, chosen by `StateId`. `Mode` takes no value but 2.
 */
export const GetCityNames = method('GetCityNames', {
  LoginTrkId,
  UserID,
  Mode: oneOf(2),
  StateId: id,
  LogMobileNo,
}).returns({ cities: table(CITY, 'any status') });

/**
 * The last step down from state to city to area: it needs a city's id, not its name.
 */
export const GetAreasInfo = method('GetAreasInfo', {
  LoginTrkId,
  UserID,
  CityId: id,
  LogMobileNo,
}).returns({ areas: table(AREA, 'any status') });
