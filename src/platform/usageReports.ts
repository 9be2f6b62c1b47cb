/** What the usage reports hold and when they are sent, whichever service takes them. Browsers never load this. */
import type { Analytics, ReportedUser } from './phone.ts';

/** Each call returns at once, and never throws. */
export interface AnalyticsService {
  collect(): void;
  /** The user and the properties stay with the service, also for later runs, until they are null. */
  setUser(id: string | null): void;
  setProperty(name: string, value: string | null): void;
  setScreen(name: string): void;
  logEvent(name: string, values: Record<string, string>): void;
  startTrace(name: string): void;
  stopTrace(name: string): void;
}

export function reportTo(service: AnalyticsService): Analytics {
  let visible = '';
  let isIdentified = false;

  /** Otherwise the next user's reports would carry this one's name and number. */
  function forgetUser(): void {
    isIdentified = false;
    service.setUser(null);
    for (const name of ['MobileNo', 'Name', 'UserID']) service.setProperty(name, null);
  }

  function identify(id: string): void {
    isIdentified = true;
    service.setUser(id);
  }

  return {
    collect: service.collect,
    identify,
    start(user, loginChanged) {
      const { mobile, name, id } = user;
      const page = visible;
      const [mobileEvent, nameEvent, idEvent] = identityEvents(user);
      identify(id);
      const timed: [number, () => void][] = [
        [100, () => service.setScreen([mobile, id, name, page].join('_'))],
        [150, () => service.setScreen(page)],
        [200, () => service.logEvent(...mobileEvent)],
        [300, () => service.logEvent(...nameEvent)],
        [400, () => service.logEvent(...idEvent)],
        [1500, () => service.setProperty('MobileNo', mobile)],
        [2000, () => service.setProperty('Name', name)],
        [2500, () => service.setProperty('UserID', id)],
      ];
      for (const [delay, report] of timed) setTimeout(() => loginChanged() || report(), delay);
    },
    screen(page, user) {
      if (isIdentified && !user.id) forgetUser();
      service.stopTrace(visible);
      service.startTrace(page);
      service.logEvent('select_content', { content_type: 'page_view', item_id: page });
      service.logEvent('page_view', { page });
      service.setScreen(page);
      for (const event of identityEvents(user)) service.logEvent(...event);
      visible = page;
    },
  };
}

type Event = [name: string, values: Record<string, string>];

function identityEvents({ mobile, name, id }: ReportedUser): [Event, Event, Event] {
  return [
    ['app_kv_mobileno', { mobileno: mobile }],
    ['app_kv_name', { name }],
    ['app_kv_userid', { userid: id }],
  ];
}
