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
import { m_arrMsgs } from '../../core/messages/common.ts';
import { acceptedRows, callServer, save } from '../../core/server.ts';
import { trimmed } from '../../core/text.ts';
import markup from '../../screens/MSystemNtfcns.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { ManageScreenNavigations } from '../../shell/visits.ts';
import { drawRows, switchId } from './rows.ts';

/** A preference without a value shows as off and is left out of a save. */
type Values = Partial<Record<Preference, '0' | '1'>>;

export const preferences: Screen = { markup, open: (view) => open(view, view.signal) };

/** The same inside the inbox, whose header stays. */
export const preferencesPane = {
  markup,
  open(pane: View, signal: AbortSignal): Behaviour {
    pane.find('#divSysNtfcnHeader').hidden = true;
    ManageScreenNavigations('MSystemNtfcns.htm');
    return open(pane, signal);
  },
};

function open(view: View, signal: AbortSignal): Behaviour {
  /** Undefined until a load has succeeded. */
  let values: Values | undefined;
  drawRows(view);

  function paint(shown: Values): void {
    values = shown;
    if (signal.aborted) return;
    view.find('.preferences').classList.add('loaded');
    for (const name of PREFERENCES) {
      view.root
        .querySelector(`#${switchId(name)}`)
        ?.setAttribute('aria-checked', String(shown[name] === '1'));
    }
  }

  async function GetSystemNotifications(): Promise<void> {
    const reply = await callServer(loadMethod, {}, { signal });
    const [row] = acceptedRows(reply);
    if (row) paint(valuesIn(row));
    // A user without stored preferences starts with everything off.
    else if (reply?.[0] === '1' && !values) paint({});
  }

  async function ManageSystemNtfctns(name: Preference): Promise<void> {
    // Without the stored values, a tap would flip a switch whose state the user never saw.
    if (!values) return GetSystemNotifications();
    const before = values[name];
    paint({ ...values, [name]: before === '1' ? '0' : '1' });
    const request = Object.fromEntries(PREFERENCES.map((one) => [SAVE_FIELDS[one], values?.[one]]));
    if (!(await save(saveMethod, request, { failText: m_arrMsgs.MsgSystemNtfcnFld, mayLeave: true }))) {
      return paint({ ...values, [name]: before });
    }
    ZNAlert(m_arrMsgs.MsgSystemNtfcnUpd);
    await GetSystemNotifications();
  }

  return { start: GetSystemNotifications, taps: { ManageSystemNtfctns } };
}

function valuesIn(row: NotificationPreferences): Values {
  const known = PREFERENCES.map((name) => [name, trimmed(row[name])]);
  return Object.fromEntries(known.filter(([, value]) => value === '0' || value === '1'));
}
