/** Screen visits and the phone's push token. */
import { integer, LoginTrkId, LogMobileNo, nullable, text, UserID, UserId } from './fields.ts';
import { method } from './method.ts';

const pushToken = text(1000);

/** Records a visit, also of somebody who isn't signed in. */
export const ManageScreenNavigationInfo = method(
  'ManageScreenNavigationInfo',
  {
    LoginTrkId,
    UserId,
    /** The fragment's file name; for the server's own pages their whole address. */
    PageName: text(300),
    SubPageName: text(100),
    LogMobileNo,
    /** "Chrome", "Firefox", "Safari", "IE" or empty. */
    UserAgent: text(20),
    /** The run environment. */
    DeviceType: integer(),
    AppVersion: integer(),
  },
  { form: 'escaped', login: false, overlay: false },
).returns();

export const ManageZorDevIdNew = method(
  'ManageZorDevIdNew',
  {
    LoginTrkId,
    UserID,
    OldZorDevID: nullable(pushToken),
    NewZorDevID: pushToken,
    MobDevID: text(200),
    LogMobileNo,
    /** The run environment in detail. */
    Environment: integer(),
  },
  { form: 'escaped', overlay: false },
).returns();
