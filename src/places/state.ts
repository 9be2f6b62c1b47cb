import { userState } from '../core/userState.ts';

/** The state of places for this run of the app. */
export const places = userState({
  /**
   * Set by a listing: the next address that is found where the user is, on any screen, is saved as their home, unless
   * they save one before.
   */
  isHomeDue: false,
});
