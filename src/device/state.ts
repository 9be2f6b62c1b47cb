/** This folder's in-memory state. */
export const device = {
  /** 1 after the user has just allowed the phone book, until the home counts were refetched. */
  m_nIsCnctsPerm: 0,
};
