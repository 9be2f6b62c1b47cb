import type { ActivationReply } from '../api/account.ts';
import type { Deadline } from '../core/timing.ts';
import { userState } from '../core/userState.ts';

export interface CodeRequest {
  mobile: string;
  /** The id of the number's user. */
  user: string;
  /** When the code expires. */
  end: Deadline;
  /** Set once the server has accepted a code, which it does only once. Lets an unfinished sign-in be retried. */
  accepted?: { code: string; reply: ActivationReply };
}

/** The account's state for this run of the app. */
export const account = userState(
  {
    /** 1 once the record was fetched for the screens that need it only once; set it to 0 to fetch it again. */
    m_isGetUserDetailsCalled: 0,
    /** Whether the user has confirmed the account's deletion in this run. */
    isDeletionConfirmed: false,
    /** The last request for a one-time code. Until it expires, no new code is requested for that number. */
    codeRequest: undefined as CodeRequest | undefined,
  },
  ['codeRequest'],
);
