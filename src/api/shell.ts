/** Screen visits and the phone's push token. */
import { method } from './method.ts';

export interface VisitRequest {
  /** The fragment's file name; for the server's own pages their whole address. */
  PageName: string;
  SubPageName: string;
  /** "Chrome", "Firefox", "Safari", "IE" or empty. */
  UserAgent: string;
  /** The run environment. */
  DeviceType: number;
  AppVersion: number;
}

/** Records a visit, also of somebody who isn't signed in. */
export const ManageScreenNavigationInfo = method<VisitRequest, readonly [status: string]>(
  'ManageScreenNavigationInfo',
  ['LoginTrkId', 'UserId', 'PageName', 'SubPageName', 'LogMobileNo', 'UserAgent', 'DeviceType', 'AppVersion'],
  { form: 'escaped', login: false, overlay: false },
);

export interface PushTokenRequest {
  /** The stored user id, a text. */
  UserID: string | null;
  OldZorDevID: string | null;
  NewZorDevID: string;
  MobDevID: string;
  /** The run environment in detail. */
  Environment: number;
}

export const ManageZorDevIdNew = method<PushTokenRequest, readonly [status: string, session?: string]>(
  'ManageZorDevIdNew',
  ['LoginTrkId', 'UserID', 'OldZorDevID', 'NewZorDevID', 'MobDevID', 'LogMobileNo', 'Environment'],
  { form: 'escaped', overlay: false },
);
