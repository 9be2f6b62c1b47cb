import type { ProfessionalRow, SuggestionRow } from '../api/discovery.ts';
import { userState } from '../core/userState.ts';

/** What the user can change about a professional: the favourite mark, and with a review the average and the count. */
export type OwnChange = Partial<Pick<ProfessionalRow, 'PF' | 'UR' | 'RC'>>;

/** The state of search and profiles for this run of the app. */
export const discovery = userState(
  {
    /** The number of listed professionals in lakh, from the server's last reply. */
    m_strProfCnctdCnt: '5',
    /** The server's code for the screen that opened the last profile card. */
    m_nFullDtlsLoadedFrom: 0,
    /** The user's changes by professional. Rows that were loaded before lack them. */
    ownChanges: {} as Record<number, OwnChange>,
    /** The suggestions of the search within a profession, by its id. */
    namesByProfession: {} as Record<number, SuggestionRow[]>,
  },
  ['m_strProfCnctdCnt', 'namesByProfession'],
);
