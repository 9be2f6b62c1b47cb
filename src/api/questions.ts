/** Questions to professionals, and their responses. */
import { keywordList } from './account.ts';
import { KEYWORD_ITEM, LISTED } from './discovery.ts';
import { coordinate, flag, id, LoginTrkId, LogMobileNo, oneOf, text, UserID, UserId } from './fields.ts';
import { method } from './method.ts';
import { addressPart } from './places.ts';
import { number, type Row, string, table, whole } from './replies.ts';

/** Of a question and of a response. */
const LONGEST_TEXT = 500;

/** Stands for "+" in a question's text. */
export const PLUS_MARK = '$RFSPlus$';

/** One question, as all three lists have it. */
const QUESTION = {
  /** Question id. */
  I: whole,
  /** The asker's name. */
  N: string,
  /** The specialties that it was put to, as one text. */
  K: string,
  /** The question. */
  RT: string,
  /** When it was asked; shown as it is. */
  CO: string,
  /** 1 or more: open. */
  S: number,
  /** Number of responses. */
  CN: whole,
  /** The asker's area. */
  AR: string,
  /** The asker's city. */
  CI: string,
  /** A status text; shown as it is. */
  RUS: string,
};
export type QuestionRow = Row<typeof QUESTION>;

/** A question that was routed to the user, with the user's own response. */
const RECEIVED_QUESTION = {
  ...QUESTION,
  /** 0: the asker doesn't share a mobile number. */
  F: number,
  /** The asker's mobile number. */
  MN: string,
  /** Id of the response row, 0 for none. */
  RI: whole,
  /** The user whom the response row belongs to. */
  RPUI: whole,
  /** 0: not responded yet. */
  RIR: number,
  /** The response. */
  RRT: string,
  /** When it was given; shown as it is. */
  RUDT: string,
};
export type ReceivedQuestionRow = Row<typeof RECEIVED_QUESTION>;

/** A response with its professional. */
const QUESTION_RESPONSE = {
  ...LISTED,
  /** Title. */
  TTL: string,
  /** The professional's user id. */
  PUI: whole,
  /** The response. */
  R: string,
  /** When it was given; shown as it is. */
  RUDT: string,
};
export type QuestionResponseRow = Row<typeof QUESTION_RESPONSE>;

const escaped = { form: 'escaped' } as const;

const questionText = {
  ...text(LONGEST_TEXT),
  read: (value: unknown) =>
    typeof value === 'string' ? text(LONGEST_TEXT).read(value.replaceAll(PLUS_MARK, '+')) : undefined,
};

export const InsertRequestForServiceNew = method(
  'InsertRequestForServiceNew',
  {
    UserId,
    LoginTrkId,
    ProType: oneOf(0),
    Keywords: oneOf(''),
    /** Sent with `PLUS_MARK`; the server receives it as typed. */
    RequestText: questionText,
    IsShowMobileNo: flag,
    MobileNo: text(15),
    Latitude: coordinate,
    Longitude: coordinate,
    State: addressPart,
    City: addressPart,
    Area: addressPart,
    Address: text(1000),
    RFSKeyWords: keywordList,
    EmailId: text(255),
    Name: text(50),
    LogMobileNo,
  },
  escaped,
).returns({ error: string });

/** The user's own questions. */
export const GetRequestForServiceNew = method(
  'GetRequestForServiceNew',
  { LoginTrkId, UserId, LogMobileNo },
  escaped,
).returns({ questions: table(QUESTION) });

export const QuestionChange = { answered: 0, deleted: -1 } as const;
export type QuestionChange = (typeof QuestionChange)[keyof typeof QuestionChange];

export const UpdateRequestForService = method(
  'UpdateRequestForService',
  { UserId, LoginTrkId, Type: oneOf(...Object.values(QuestionChange)), ID: id, LogMobileNo },
  escaped,
).returns();

export const GetRFSResponseDetailed = method(
  'GetRFSResponseDetailed',
  { UserId, LoginTrkId, RFSID: id, LogMobileNo },
  escaped,
).returns({ responses: table(QUESTION_RESPONSE) });

/** The questions that were routed to the user. */
export const GetRFSResponseNew = method(
  'GetRFSResponseNew',
  { LoginTrkId, UserId, LogMobileNo },
  escaped,
).returns({ questions: table(RECEIVED_QUESTION) });

export const ResponseType = { withoutRow: 0, intoRow: 1, drop: 2 } as const;
export type ResponseType = (typeof ResponseType)[keyof typeof ResponseType];

/** Responds to a question, or drops it from the user's list. */
export const ManageRFSResponseNew = method(
  'ManageRFSResponseNew',
  {
    UserId,
    LoginTrkId,
    Type: oneOf(...Object.values(ResponseType)),
    ResponseText: text(LONGEST_TEXT),
    /** The row's `RI` and `RPUI`. The server goes by the login instead. */
    AutoID: id,
    ProUserID: id,
    RFSID: id,
    LogMobileNo,
  },
  escaped,
).returns();

/** Everybody's questions; with `RFSProfID`, those put to that specialty. */
export const GetAllRequestForService = method(
  'GetAllRequestForService',
  { LoginTrkId, UserId, RFSProfID: id, LogMobileNo },
  escaped,
).returns({ questions: table(QUESTION) });

/** Hides a question for the user. */
export const DeleteRFSIDFromList = method(
  'DeleteRFSIDFromList',
  { UserId, LoginTrkId, RFSID: id, LogMobileNo },
  escaped,
).returns({ error: string });

/** The specialties that contain the text and have questions. No overlay: it would block the user while they type. */
export const GetRFSProfTypes = method(
  'GetRFSProfTypes',
  { LoginTrkId, UserId, strName: text(50), LogMobileNo },
  { ...escaped, overlay: false },
).returns({ keywords: table(KEYWORD_ITEM, 'any status') });

/** The professional types of one profession. */
export const GetAllProfessionSpecializations = method('GetAllProfessionSpecializations', {
  UserID,
  LoginTrkId,
  ProfessionId: id,
  Mode: oneOf(2),
  LogMobileNo,
}).returns({ keywords: table(KEYWORD_ITEM) });
