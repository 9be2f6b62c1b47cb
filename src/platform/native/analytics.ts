/** The usage reports, sent to Firebase. */
import { Capacitor, registerPlugin } from '@capacitor/core';
import type { FirebaseAnalyticsPlugin } from '@capacitor-firebase/analytics';
import type { FirebaseCrashlyticsPlugin } from '@capacitor-firebase/crashlytics';
import type { FirebasePerformancePlugin } from '@capacitor-firebase/performance';
import type { Analytics } from '../phone.ts';
import { reportTo } from '../usageReports.ts';
import { ignoreFailure } from './bridge.ts';

// Registered by name, as the one for push messages is.
const Events = registerPlugin<FirebaseAnalyticsPlugin>('FirebaseAnalytics');
/**
 * The package is imported for its types alone, so none of its script is loaded; the name is the
 * only link to the native plugin and must match it exactly.
 */
const Traces = registerPlugin<FirebasePerformancePlugin>('FirebasePerformance');
const Crashes = registerPlugin<FirebaseCrashlyticsPlugin>('FirebaseCrashlytics');

/** `npm run phone` leaves the plugins out unless the reports are switched on. */
export const analytics: Analytics | undefined = Capacitor.isPluginAvailable('FirebaseAnalytics')
  ? reportTo({
      collect() {
        // Each plugin has its own switch. The three calls don't wait for one another, so one that
        // rejects, for instance because only `FirebaseAnalytics` was checked for above, ends as a
        // console warning and the others still run.
        for (const plugin of [Events, Traces, Crashes]) ignoreFailure(plugin.setEnabled({ enabled: true }));
      },
      setUser: (userId) => ignoreFailure(Events.setUserId({ userId })),
      setProperty: (key, value) => ignoreFailure(Events.setUserProperty({ key, value })),
      setScreen: (screenName) => ignoreFailure(Events.setCurrentScreen({ screenName })),
      logEvent: (name, params) => ignoreFailure(Events.logEvent({ name, params })),
      // No handle is kept: `stopTrace` finds the running trace by this name, so both need the same
      // string.
      startTrace: (traceName) => ignoreFailure(Traces.startTrace({ traceName })),
      stopTrace: (traceName) => ignoreFailure(Traces.stopTrace({ traceName })),
    })
  : undefined;
