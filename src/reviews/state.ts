import { userState } from '../core/userState.ts';

/** The reviews' state for this run of the app. */
export const reviews = userState({
  /** The review that the user saved last, of any professional. */
  m_nNewAutoId: 0,
});
