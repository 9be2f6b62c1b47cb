/** What searching and profiles keep for this run of the app. */
export const discovery = {
  /** How many lakh professionals Kovira lists, as last told by the server. */
  m_strProfCnctdCnt: '5',
};
