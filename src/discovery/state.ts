import type { ProfessionalRow, SuggestionRow } from '../api/discovery.ts';
import { userState } from '../core/userState.ts';

/** The user's change to a professional: to the favourite mark or, with a review, to the average and the count. */
export interface OwnChange {
  userId: number;
  savedAt: number;
  fields: Partial<Pick<ProfessionalRow, 'PF' | 'UR' | 'RC'>>;
}

/** The state of search and profiles for this run of the app. */
export const discovery = userState(
  {
    /** The number of listed professionals in lakh, from the server's last reply. */
    m_strProfCnctdCnt: '5',
    /** The server's code for the screen that opened the last profile card. Some lists set it back to 0. */
    m_nFullDtlsLoadedFrom: 0,
    /** The oldest first. Rows that were loaded before a change lack it. */
    ownChanges: [] as OwnChange[],
    /** The suggestions of the search within a profession, by its id. */
    namesByProfession: {} as Record<number, SuggestionRow[]>,
  },
  ['m_strProfCnctdCnt', 'namesByProfession'],
);
