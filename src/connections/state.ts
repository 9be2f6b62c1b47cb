import { userState } from '../core/userState.ts';

/** The connections' state for this run of the app. */
export const connections = userState({
  /** How many people recommend the user, as the server counted them last. */
  recommenders: 0,
});
