/** The state of search and profiles for this run of the app. */
export const discovery = {
  /** The number of listed professionals in lakh, from the server's last reply. */
  m_strProfCnctdCnt: '5',
  /** The server's code for the screen that opened the last profile card. */
  m_nFullDtlsLoadedFrom: 0,
};
