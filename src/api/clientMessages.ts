/** Text and audio messages that a professional schedules for clients. The audio upload is in `uploads.ts`. */
import { MOST_CLIENTS } from './clients.ts';
import {
  id,
  integer,
  LoginTrkId,
  LogMobileNo,
  lines,
  matching,
  oneOf,
  separated,
  text,
  UserId,
} from './fields.ts';
import { method } from './method.ts';
import { multiline, number, type Row, string, table, whole } from './replies.ts';

export const MessageKind = { Text: 1, Audio: 2 } as const;
export type MessageKind = (typeof MessageKind)[keyof typeof MessageKind];

export const SendTo = { AllClients: 1, SelectedClients: 2 } as const;
export type SendTo = (typeof SendTo)[keyof typeof SendTo];

/** The app shows both 3 and 4 as completed. */
export const MessageStatus = {
  Pending: 1,
  InProgress: 2,
  Sent: 3,
  Delivered: 4,
  Failed: 5,
  NoClients: 6,
} as const;

/** What all lists tell of a message. Times are "dd/MM/yyyy HH:mm:ss". */
const MESSAGE = {
  I: whole,
  /** When it was set up. */
  CDT: string,
  /** When it is or was sent. */
  DTS: string,
  /** The selected clients' mobile numbers, joined by commas. */
  ACC: string,
  /** How many people it has gone to; empty before it is sent. */
  MNC: string,
  /** A `MessageStatus`. */
  S: number,
  /** A `SendTo`. */
  IR: number,
};

const SENT_MESSAGE = {
  ...MESSAGE,
  /** A `MessageKind`. */
  T: number,
  /** The text, or the recording's URL. */
  MSG: multiline,
};
export type SentMessageRow = Row<typeof SENT_MESSAGE>;

const HISTORY_MESSAGE = {
  ...MESSAGE,
  /** The text, or the recording's URL. */
  FTS: multiline,
};
export type HistoryMessageRow = Row<typeof HISTORY_MESSAGE>;

/** "21/12/2025 9:10 AM" */
export const SEND_DATE = /^(\d\d\/\d\d\/\d{4}) (1[0-2]|[1-9]):([14]0) ([AP])M$/;

/** When and to whom a message goes. The audio upload has the same fields in its query. */
export const scheduleFields = {
  strSendDate: matching(SEND_DATE),
  nSelContact: oneOf(...Object.values(SendTo)),
  strAdditionalMobiles: separated(',', text(20), MOST_CLIENTS),
};

/** It is saved if the reply has the new message's id, whatever the status. */
export const SaveTextNotificatonData = method(
  'SaveTextNotificatonData',
  {
    LoginTrkId,
    nProfUserID: UserId,
    strFreeTextNotification: lines(500),
    /** The text's length in an SMS. */
    nNotificationLen: integer(),
    nNoOfNotifications: oneOf(0),
    ...scheduleFields,
    strToDate: text(10),
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({ id: whole }, ({ id }) => id > 0);

/** The longest recording, in minutes. */
export const GetMediaRTONew = method(
  'GetMediaRTONew',
  { LoginTrkId, UserId, strOtherParams: oneOf(''), LogMobileNo },
  { form: 'escaped' },
).returns({ minutes: whole });

function historyMethod(name: string) {
  return method(
    name,
    { LoginTrkId, UserId, strJsnData: oneOf(''), LogMobileNo },
    { form: 'escaped' },
  ).returns({ messages: table(HISTORY_MESSAGE, 'any status') });
}

export const GetFreeTextNftnHistoryNew = historyMethod('GetFreeTextNftnHistoryNew');
export const GetMediaNftnHistoryNew = historyMethod('GetMediaNftnHistoryNew');

/** Text and audio messages together. */
export const GetProCornerHistory = method('GetProCornerHistory', {
  UserId,
  LoginTrkId,
  LogMobileNo,
}).returns({ messages: table(SENT_MESSAGE, 'any status') });

/** The error of a delete while the message is being sent; "0" is none. */
export const BEING_PROCESSED = '2';

function deleteMethod(name: string) {
  return method(name, { LoginTrkId, UserId, nAutoId: id, LogMobileNo }, { form: 'escaped' }).returns({
    error: string,
  });
}

export const DeleteFreeTextSMSDetailsNew = deleteMethod('DeleteFreeTextSMSDetailsNew');
export const DeleteMediaSMSDetailsNew = deleteMethod('DeleteMediaSMSDetailsNew');

/** The same method, with the fields in the order in which "Sent" has them. */
export const DeleteSentMedia = {
  ...DeleteMediaSMSDetailsNew,
  fields: { LoginTrkId, nAutoId: id, UserId, LogMobileNo },
};
