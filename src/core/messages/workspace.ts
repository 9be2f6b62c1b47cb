import { settings } from '../settings.ts';

/** A professional's clients. */
export const m_arrPrfsnlClientMsgs = {
  RsltsCnt: 'Found $RsltCnt$ Professional Clients',
  NoRslts: 'No clients found. Please click "Add client" to select clients from your phonebook.',
  MsgSuccDeleteClientInfo: 'Successfully deleted the selected client information',
  MsgFailDeleteClientInfo: 'Failed to delete the selected client information. Please try again.',
  MsgSelectAtlstOneClint: 'Please select one or more clients',
  MsgClintrcdDlte: 'Please confirm that you want to delete the client record.',
} as const;

/** Adding and editing clients. */
export const m_arrAddClientMsgs = {
  msgEntrClientName: 'Please enter the name of the client',
  msgEntrClientMob: "Please enter the client's mobile number",
  msgFldSaveClientInfo: 'Failed to save client information',
  msgSuccSave: 'Client information saved succesfully',
  NoRslts: 'No Results found',
  msgJSAlertValidEmail: 'Please enter a valid email address',
  IndianMobNo: 'Please enter a valid 10 digit Indian mobile number',
  msgUpdSuccSave: 'Client information updated succesfully',
  msgSlctImg: 'Please select a file of the type: jpg, jpeg or png',
  NoRsltsClnt: 'No Client Contacts found',
  NoRsltsProfsnl: 'No Professional Contacts found',
  NoRsltsFrProfsSrch: 'No Professional Contacts found for the search criteria',
  NoRsltsFrClntSrch: 'No Client Contacts found for the search criteria',
  NoRsltsPhne: 'No Contacts found on your Phone. Please go to Settings and turn Contacts on.',
  NoRsltsFrPhneSrch: 'No Contacts found for the searched criteria',
  NoRsltsClntAlrt: 'Please select at least one contact from the list',
  NoRsltsProfsnlAlrt: 'Please select at least one contact from the list',
  NoRsltsPhneAlrt: 'Please select at least one contact from the list',
} as const;

/** Audio messages to clients. */
export const m_SWMArrMsgs = {
  msgRcrdInit: 'Click on microphone to start recording audio',
  msgRcrdInProgrss: 'Recording is in progress...',
  msgRecorded: 'Message recorded',
  msgVldtnNotRcrd: 'Please record a message first',
  MsgEnterDtTm: 'Please select date and time at which the audio message should be sent',
  MsgExtraCstmrValid:
    'No mobile numbers were selected. Please select patient/contact data or enter mobile numbers manually.',
  MsgPtntFrmDtMan: 'Please select the list of patients',
  msgManScheduleTmGrtCrrTm: 'Scheduled time should be greater than current time',
  msgVldtOfflineSave: 'The save operation is not allowed in offline mode',
  MsgFailedToSave: 'Failed to save the audio message. Please try again.',
  MsgSuccessSave: 'Your audio message has been saved and will be sent at the scheduled time',
  MsgDltCnfrmtn: 'Please confirm that you want to delete the selected record',
  MsgFailDeleteSWM: 'Failed to delete the selected record. Please try again.',
  MsgSuccDeleteSWM: 'Successfully deleted the selected record',
  MsgSWMRecInProgress: 'This message is being processed, and cannot be deleted',
  MsgNewDetailsFail: 'Something went wrong. Please try after some time.',
  msgDatesBetweenValidation: 'From date cannot be after To date',
} as const;

/** Text messages to clients, and holidays. */
export const m_arrVacationNtfMsgs = {
  msgSaveSuccess: 'Holiday schedule saved successfully',
  msgvacexists: 'A holiday schedule has already been configured for the selected dates',
  msgvacationoffSuccess: 'Your holiday schedule has been turned off with immediate effect',
  msgvacationofffail: `Failed to update. Please check your internet connection. Contact our customer support @ ${settings.supportPhone} if the problem persists.`,
  msgSaveFail: `Failed to save. Please check your internet connection. Contact our customer support @ ${settings.supportPhone} if the problem persists.`,
  msgWebMetnFail: 'Failed in web method',
  msgManVacFstDt: 'Holiday start date is mandatory',
  msgManVacLatDt: 'Holiday end date is mandatory',
  msgManNtfDate: 'Notification date is mandatory',
  msgManNtftime: 'Notification time is mandatory and should be greater than current time',
  msgCancelvacation: 'Are you sure that you want to cancel the holiday schedule?',
  msgNotifCheck: 'An SMS will be sent to all of your patients',
  msgEndDatelower: 'Holiday end date cannot be less than holiday start date',
  msgManNtftimeless: 'Notification time should be greater than current time',
  msgManNtfdayless: 'Notification date should be on or before the holiday start date',
  msgNoHolidayconfig: 'You have not configured any holidays',
  msgFailtogetvac: `Failed to get holiday information. Please check your internet connection. Contact our customer support @ ${settings.supportPhone} if the problem persists.`,
  MsgExtraCstmrValid:
    'Please select the patients or add mobile numbers of the patients to whom the message should be sent',
  MsgFreSMSTxtMan: 'Please enter the text message',
  MsgEnterDtTm: 'Please select date and time at which the message should be sent',
  MsgNonePatients: 'Please enter mobile numbers in comma (,) separated format',
  MsgInValidFrmt: 'Please enter mobile numbers in comma (,) separated format',
  MsgInValidIndianMob:
    'One or more of the mobile numbers that you entered are invalid. Click OK to Continue or click cancel to fix them.',
  MsgPtntFrmDtMan: 'Please select the list of patients',
  MsgFailedToSave: 'Failed to save the text message. Please try again.',
  MsgSuccessSave: 'Your text message has been saved and will be sent at the scheduled time',
  MsgFailDeleteFTS: 'Failed to delete the selected record. Please try again.',
  MsgSuccDeleteFTS: 'Successfully deleted the selected record',
  MsgFTSRecInProgress: 'This message is being processed, and cannot be deleted',
  MsgNewDetailsFail: 'Something went wrong. Please try after some time.',
  msgManScheduleTmGrtCrrTm: 'Schedule time should be greater than current time',
} as const;

/** Referral rewards and vouchers. */
export const m_arrRewardMsgs = {
  NoRslts:
    'You have not referred any of your contacts. Please inform your friends to download the Kovira app and give your number as referral number so that you can get Rewards.',
  NoCmplteRewardsCnt: 'Validated Referrals : ',
  NoInCmplteRewardsCnt0:
    'Pending referrals : 0 \n Pending referrals will be validated once the user confirms that your number is in his/her contacts (by giving Kovira read-access to his/her contacts)',
  NoInCmplteRewardsCnt:
    'Pending referrals : $Count$ \n Pending referrals will be validated once the user confirms that your number is in his/her contacts (by giving Kovira read-access to his/her contacts)',
  lessthan10UsersMsg: 'A minimum of 10 validated referrals are required for redemption',
  NoChkBoxSlctd: 'Please select a redemption option',
  ExceedReferralCount:
    'You do not have enough validated referrals for the redemption option that you chose. Please select a lower option.',
  SuccessRedeemed:
    'Your redemption selection has been processed . The details of the gift voucher will be shared on this page in the next 48 working hours.',
  FailedRedeemed: 'Failed to redeem. Please try again.',
  AnotherRedeemOption:
    'You can select a higher redemption option to get a higher valued voucher. Do you want to proceed with the selected option?',
} as const;

/** Writing on the wall. */
export const m_arrAddBlogMsgs = {
  msgEntrBlogTitle: 'Please enter the title of the Post',
  msgEntrBlogMob: "Please enter the Post's mobile number",
  msgFldSaveBlogInfo: 'Failed to post the message. Please try again.',
  msgSuccSave: 'Successfully posted on Kovira Wall',
  NoRslts: 'No Results found',
  msgJSAlertValidEmail: 'Please enter a valid email address',
  IndianMobNo: 'Please enter a valid 10 digit Indian mobile number',
  msgUpdSuccSave: 'Post information updated successfully',
  msgSeltCatName: 'Please select a category',
  msgEntrBlogNotes: 'Please write the text you want to post',
} as const;

/** The posts on the wall. */
export const m_arrPrfsnlBlogMsgs = {
  RsltsCnt: 'Found $RsltCnt$ Professional Posts',
  NoRslts: 'No Posts found',
  MsgSuccDeleteBlogInfo: 'Successfully deleted the selected post',
  MsgFailDeleteBlogInfo: 'Failed to delete the selected post. Please try again.',
  msgPostDeleteConfirm: 'Please confirm that you want to delete this post',
} as const;
