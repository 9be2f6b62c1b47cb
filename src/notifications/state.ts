import { userState } from '../core/userState.ts';

/** The inbox's state for this run of the app. */
export const notifications = userState({
  /** 1 once the home screen has asked for the unread count; it asks once in a run. */
  m_isGetNotificationsCalled: 0,
});
