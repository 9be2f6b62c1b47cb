/** The notification preferences. Every tap on a switch saves all of them. */
import './preferences.css';
import {
  GetSystemNotifications as loadMethod,
  type NotificationPreferences,
  PREFERENCES,
  type Preference,
  SAVE_FIELDS,
  ManageSystemNtfctns as saveMethod,
} from '../../api/preferences.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, type Markup } from '../../core/markup.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { callServer, save } from '../../core/server.ts';
import type { Owner } from '../../core/signals.ts';
import markup from '../../screens/MSystemNtfcns.htm?raw';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { drawRows, switchId } from './rows.ts';

/** A preference without a value shows as off and is left out of a save. */
type Values = Partial<NotificationPreferences>;

export const preferences: Screen = { markup, open: (view) => open(view, view) };

/** The same inside the inbox, whose header stays. */
export const preferencesPane = {
  markup,
  open(pane: View, signal: AbortSignal): Behaviour {
    pane.find('#divSysNtfcnHeader').hidden = true;
    return open(pane, { signal });
  },
};

function open(view: View, owner: Owner): Behaviour {
  drawRows(view);
  const switches = new ServerContent(view.find('#divNtfcnsState'), owner, {
    async load(signal) {
      ManageScreenNavigations('MSystemNtfcns.htm');
      const reply = await callServer(loadMethod, {}, { signal });
      // A user without stored preferences starts with everything off.
      return reply?.status === '1' ? { ...reply.preferences[0] } : undefined;
    },
    draw: setSwitches,
  });

  /** They aren't drawn anew, so that they keep the focus. */
  function setSwitches(values: Values): Markup {
    for (const name of PREFERENCES) {
      view.root
        .querySelector(`#${switchId(name)}`)
        ?.setAttribute('aria-checked', String(values[name] === '1'));
    }
    return html``;
  }

  async function ManageSystemNtfctns(name: Preference): Promise<void> {
    const { data: values } = switches;
    if (!values) return;
    const changed: Values = { ...values, [name]: values[name] === '1' ? '0' : '1' };
    switches.show(changed);
    const request = Object.fromEntries(PREFERENCES.map((one) => [SAVE_FIELDS[one], changed[one]]));
    const options = { failText: m_arrMsgs.MsgSystemNtfcnFld, mayLeave: true };
    if (await save(saveMethod, request, options)) {
      ZNAlert(m_arrMsgs.MsgSystemNtfcnUpd);
      return switches.reload();
    }
    owner.signal.throwIfAborted();
    switches.show({ ...switches.data, [name]: values[name] });
  }

  return { start: switches.open, taps: { ManageSystemNtfctns } };
}
