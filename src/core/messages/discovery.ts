/** The home search and the lists of connections. */
export const m_arrNLMsgs = {
  NoRslts:
    'No professionals found for the selected search term. Please use a different term and search again.',
  FldGetMyPrfsnlCntcts: 'Failed to get the Direct Connects',
  MsgSpOrNameMan: 'Please enter a keyword or the name of the $PrfsnName$ that you are searching for',
  MsgSplzNotValid: 'Enter valid $SpclztnName$ and click on Search to get the results.',
  PlzSlctCity: 'Please select a city',
  PlzSlctState: 'Please select a State',
  msgEnterPrfsn: 'Please enter a search term',
  NoRsltsForPC:
    'Kovira cannot find any professionals connected to your friends. This usually happens when Kovira does not know who your friends are.\nPlease give Kovira access to your contacts.\nTap Settings > Permissions, and turn ‘Contacts’ on.',
  NoRsltsForPCIOS:
    'Kovira cannot find any professionals connected to your friends. This usually happens when Kovira does not know who your friends are.\nPlease give Kovira access to your contacts.\nTap Settings and turn Contacts on.',
  MsgNoRecords: 'You do not have any records in this section',
  FldGetMyPrfsnlViewers: 'Failed to get the Viewers Information',
} as const;

/** Result lists. */
export const m_arrSrchRsltsMsgs = {
  NoRslts: 'No results found for this search criteria.',
  SuccBkMark: 'Bookmarked successfully',
  FailBkMark: 'Failed to Bookmark the record',
  PreferredByCount: 'Your friends who know this Professional',
} as const;

/** The full profile. */
export const m_arrFullDetails = {
  NoDataFound: 'No data found',
  CheckIncDtls: 'Please tick the incorrect information',
  SuccRID: 'Thank you for reporting the error. We will verify and update the information at the earliest.',
  FailedRID: 'Failed to report the error',
  MsgRvwNoPrvsn:
    'This professional is not registered with Kovira. You can review only those professionals already registered with Kovira.',
} as const;

/** Direct Connects. */
export const m_arrPrfsnlCntctsMsgs = {
  RsltsCnt: 'Found $RsltCnt$ Professional Contacts',
  NoRslts: 'No Results found',
  NoContacts:
    'Kovira cannot find any professionals connected to you. This usually happens when Kovira does not know who your friends are.\nPlease give Kovira access to your contacts.\nTap Settings > Permissions, and turn ‘Contacts’ on.',
  MsgPrfsnlsCncted: 'Professionals you are directly connected with: ',
  MsgFailToSshare: 'Failed to share Direct Connects',
} as const;

/** Who viewed the profile. */
export const m_arrPrfsnlViewersMsgs = {
  RsltsCnt: 'Found $RsltCnt$ Profile Viewers',
  NoRslts: 'No Results found',
  NoContacts: "Your profile hasn't been viewed in the past 7 days",
  MsgPrfsnlViewers: 'Number of Viewers: ',
} as const;

/** Adding professionals one knows. */
export const m_arrMPMsgs = {
  NoRslts: 'No Results found',
  MsgNoPrfsnlType: 'Please select atleast one profession',
  FldGetMyPrfsnlCntcts: 'Failed to get the Direct Connects',
  MsgSuccessSave: 'Successfully saved the selected professional(s)',
  MsgFailedToSave: 'Failed to save professional(s). Please check your internet connection and try again.',
  FldGetMyPrfsnlViewers: 'Failed to get the Viewers Information',
} as const;

/** Inviting contacts. */
export const m_arrInviteContactsMsgs = {
  NoRsltsClnt: 'No Client Contacts found',
  NoRsltsProfsnl: 'No Professional Contacts found',
  NoRsltsFrClntSrch: 'No Client Contacts found for the search criteria',
  NoRsltsFrProfsSrch: 'No Professional Contacts found for the search criteria',
  NoRsltsPhne:
    'To invite friends from your phone, please give Kovira access to your contacts.\nTap Settings > Permissions, and turn ‘Contacts’ on.',
  NoRsltsFrPhneSrch: 'No Contacts found on your Phone for the search criteria',
  NoRsltsClntAlrt: 'Please select at least one contact from the list',
  NoRsltsProfsnlAlrt: 'Please select at least one contact from the list',
  NoRsltsPhneAlrt: 'Please select at least one contact from the list',
  AltInvSuccess: 'Selected contacts invited sucessfully',
  AltInvFailed: 'Unable to invite selected contacts',
} as const;

/** Friends and followers. */
export const m_arrFriendsRsltsMsgs = {
  NoFollowersForUser: 'You do not have any followers',
  MsgNoFrndsForUser:
    'None of your friends are on Kovira yet.\nInvite your contacts to join Kovira and expand your extended network.',
} as const;

/** Messages to recommenders. */
export const m_arrMsgUrFlwrsMsgs = {
  NoMsgSenttourFollowers: 'You have not messaged your recommenders so far',
  NoFollowersExist: 'You do not have any recommenders',
  MsgNoFrndsForUser:
    'None of your friends are on Kovira yet.\nInvite your contacts to join Kovira and unlock your extended professional network.',
  msgEntrMsgtxt: 'Please type your message',
  msgSuccSave: 'Successfully saved your message',
  msgFldSaveMsTxt: 'Could not save. Please click save again.',
} as const;

/** Recommenders. */
export const m_arrRecmdUsersRsltsMsgs = {
  NoRecmdUsersForUser: 'You do not have any recommendations',
} as const;
