/** Lists of notifications. */
export const m_arrNtfcnRsltsMsgs = {
  NoNtfcns: 'No Notifications found',
  NoNtfcnsRcvd: 'You have not received any notifications',
  MsgSuccDeleteSWM: 'Successfully deleted the selected record',
  MsgFailDeleteSWM: 'Failed to delete the selected record. Please try again.',
  MsgFailDeleteFTS: 'Failed to delete the selected record. Please try again.',
  MsgSWMRecInProgress: 'This message is being processed, and cannot be deleted.',
  MsgNotsentyet: 'You have not sent any messages to your clients yet',
  MsgNoNtfcnForUser: 'You do not have any notifications',
  MsgFTSRecInProgress: 'This message is being processed, and cannot be deleted',
} as const;

/** Questions to professionals. */
export const m_arrRFSMsgs = {
  msgSlctPrfsn: 'Please enter/select the category of professionals whom you are asking the question.',
  msgEntrRqst: 'Please enter your question',
  msgEntrRspnse: 'Please enter your response',
  msgSuccSaveRqst: 'Your question has been submitted',
  msgFailSaveRqst: 'Failed to submit your question. Please try again.',
  msgSlctValidLctn:
    'Please enable location sharing (GPS). Kovira needs your location to post the question to the professionals in your area.',
  msgInvalidContactNo: 'Please enter a valid Indian mobile/landline number',
  msgSuccSaveRspnse: 'Your response has been delivered to the requestor',
  msgSuccDelteRspnse: 'Your response has been deleted successfully',
  msgFailSaveRspnse: 'Failed to submit your response. Please try again.',
  msgSuccUpdateRqServiceForClose: 'Your question has been deleted successfully',
  msgFailUpdateRqServiceForClose: 'Failed to delete the question. Please try again.',
  msgSuccUpdateRqServiceForFulFil: 'The question will be recorded as answered. Thank you for using Kovira.',
  msgFailUpdateRqServiceForFulFil: 'Failed to complete the operation. Please try again.',
  msgFailGetDetailedInfo: 'Failed to get the requested information. Please try again.',
  msgEntrMinRadius: 'Please choose a radius of 5 km or higher',
  msgEntrValRadius: 'Only numeric (0-9) characters are allowed to be entered as radius',
  msgRFSKeyWordsMand: 'Please select the Professional type(s) whom you want to ask a question',
  msgInvalidMobileNo: 'Only numeric (0-9) characters are allowed in the Contact Number',
  msgDeleteConfirm: 'Please confirm that you want to delete your question',
  msgRecDeleteConfirm: 'Please confirm that you want to delete this question',
  msgResponseConfirm: 'Please confirm that your question was answered',
  msgSuccDelQstn: 'Question has been deleted successfully',
  msgFailDelQstn: 'Failed to delete the question. Please try again.',
  msgPubDeleteConfirm: 'Please confirm that you do not want to see this post in the future',
  msgCnfmNoProfTypeSelctn:
    'You have not selected any specific professional type.\n\nYour question will be sent to all the professionals in this category.',
  msgJSAlertValidEmail: 'Please enter a valid email address',
  IndianMobNo: 'Please enter a valid 10 digit Indian mobile number',
  msgEnterName: 'Please enter your Name',
  msgAllowLctn:
    "Kovira uses your location to find Professionals near you. Please click 'Allow' to continue searching.",
} as const;
