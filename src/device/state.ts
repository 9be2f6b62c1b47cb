/** What this folder keeps for a run of the app. */
export const device = {
  /** 1 after the user has just allowed the phone book, until the home counts were fetched anew. */
  m_nIsCnctsPerm: 0,
};
