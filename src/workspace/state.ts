export const workspace = {
  /** The longest recording in minutes, until the server names another. */
  m_nSWMRcrdMaxMinutes: 5,
};
