import { userState } from '../core/userState.ts';

/** The state of places for this run of the app. */
export const places = userState({
  /** Set by a listing: the next address found where the user is becomes their home, unless they save one before. */
  isHomeDue: false,
});
