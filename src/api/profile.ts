/** Editing the profile, changing the mobile number, and deleting the account. */
import { keywordList, LISTING_FIELDS } from './account.ts';
import {
  coordinate,
  flag,
  id,
  integer,
  LoginTrkId,
  LogMobileNo,
  oneOf,
  text,
  UserID,
  UserId,
} from './fields.ts';
import { method, type ReplyOf, type RequestOf } from './method.ts';
import { addressPart } from './places.ts';
import { maybe, string, whole } from './replies.ts';

const { SpcltztnInfo, LogMobileNo: _last, ProfCategoryName, ...LEADING_FIELDS } = LISTING_FIELDS;

/** Saves the profile with its main business address and all keywords. Profession 0 ends a professional profile. */
export const UpdateUserDetails21 = method(
  'UpdateUserDetails21',
  {
    ...LEADING_FIELDS,
    BusnsName: text(255),
    Email: text(255),
    SelfDesc: text(4000),
    /** 1: the user has a main address, whose id follows. */
    UpdateFlag: flag,
    LAutoID: id,
    ProfessionInfo: oneOf(''),
    SpcltztnInfo,
    LogMobileNo,
    ProfCategoryName,
  },
  { form: 'escaped' },
).returns();

export type ProfileSaveRequest = RequestOf<typeof UpdateUserDetails21>;

/** The short way to become a professional. */
export const UpdateUserToProfession = method(
  'UpdateUserToProfession',
  {
    UserId,
    LoginTrkId,
    ContactNo: text(255),
    Address: text(1000),
    State: addressPart,
    Area: addressPart,
    LandMark: text(100),
    City: addressPart,
    SpcltztnInfo: keywordList,
    /** The profession of the last keyword chosen from the suggestions; 0 when all were typed. */
    ProfessionType: integer(),
    ClncOrCompanyName: text(255),
    VLatitude: coordinate,
    VLongitude: coordinate,
    CurrentLocationFlag: oneOf(0),
    LogMobileNo,
  },
  { form: 'escaped' },
).returns({ error: string });

/** The outcome of a step of the number change. */
export const OtpStep = { done: '0', numberTaken: '2', wrongCode: '-2', expiredCode: '-3' } as const;

/** Both steps of the number change: sending a code to the new number, and checking it. */
export const EP_GetMobileOtp16 = method(
  'EP_GetMobileOtp16',
  {
    LoginTrkId,
    UserId,
    ChngdMobileNo: text(10),
    LogMobileNo,
    /** 1 in the send step. */
    MobileUpdateFlg: flag,
    /** 1 in the verify step. */
    IsActivation: flag,
    MobileOTP: text(50),
  },
  { form: 'escaped', sendsCode: true },
).returns(
  {
    /** The send step has one only if it was refused. */
    outcome: maybe(string),
    /** What to tell the user when it was refused. */
    reason: maybe(string),
    /** The code's life in seconds. */
    life: maybe(whole),
  },
  // A refusal gives a reason.
  ({ status, outcome, reason }) => outcome !== OtpStep.numberTaken && (status !== '0' || !reason),
);
export type OtpStepReply = ReplyOf<typeof EP_GetMobileOtp16>;

/** The same method in its verify step. */
export const ActivateNewNumber = {
  ...EP_GetMobileOtp16,
  isSaved: ({ outcome }: OtpStepReply) => outcome === OtpStep.done,
};

/** Asks for a new professional's welcome voucher. */
export const SendGiftVoucherToProfessional = method(
  'SendGiftVoucherToProfessional',
  { LoginTrkId, UserID, LogMobileNo },
  { form: 'escaped', slow: true, overlay: false },
).returns({ error: string });

export const DeleteKoviraAccount = method(
  'DeleteKoviraAccount',
  { LoginTrkId, UserID, LogMobileNo },
  { slow: true },
).returns();
