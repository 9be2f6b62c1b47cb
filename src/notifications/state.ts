import { userState } from '../core/userState.ts';

/** The inbox's state for this run of the app. */
export const notifications = userState({
  /** 1 once the home screen has fetched the unread count, which it does once per run. */
  m_isGetNotificationsCalled: 0,
});
