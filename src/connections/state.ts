import { userState } from '../core/userState.ts';

/** What is known of the people around the user, for this run of the app. */
export const connections = userState({
  /** How many people recommend the user. */
  m_nRecmdUserCount: 0,
});
