import type { SuggestionRow } from '../api/discovery.ts';

/** The state of search and profiles for this run of the app. */
export const discovery = {
  /** The number of listed professionals in lakh, from the server's last reply. */
  m_strProfCnctdCnt: '5',
  /** The server's code for the screen that opened the last profile card. */
  m_nFullDtlsLoadedFrom: 0,
  /** The suggestions of the search within a profession, by its id. */
  namesByProfession: {} as Record<number, SuggestionRow[]>,
  /** 1 once the lists of the search area were requested. */
  m_nIsHdrLoad: 0,
};
