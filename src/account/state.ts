import { userState } from '../core/userState.ts';

export interface CodeRequest {
  mobile: string;
  /** The id of the number's user. */
  user: string;
  /** When the code ends, in milliseconds since 1970. */
  end: number;
}

/** The account's state for this run of the app. */
export const account = userState({
  /** 1 once the record was fetched for the screens that need it only once; back to 0 to have it fetched anew. */
  m_isGetUserDetailsCalled: 0,
  /** The last accepted request for a one-time code. While that code lives, its number needs no other. */
  codeRequest: undefined as CodeRequest | undefined,
});
