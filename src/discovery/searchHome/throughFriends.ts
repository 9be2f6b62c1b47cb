/** The search for all professionals whom the user's friends recommend. */

import { GetTovisProfessionalsWithData } from '../../api/discovery.ts';
import { m_arrNLMsgs } from '../../core/messages/discovery.ts';
import { callServer } from '../../core/server.ts';
import { core, Env } from '../../core/state.ts';
import type { Search } from '../keywords/request.ts';
import { othersRows } from '../results.ts';
import { discovery } from '../state.ts';
import { isNobodyKnownThroughFriends, keepThroughFriends } from './counts.ts';

/** Without friends, most users haven't allowed their contacts. */
export function nobodyThroughFriends(): string {
  return core.m_nEnv === Env.IosApp ? m_arrNLMsgs.NoRsltsForPCIOS : m_arrNLMsgs.NoRsltsForPC;
}

export function throughFriends(): Search {
  return {
    visit: 'ExtendedSrch',
    async ask(from, signal) {
      if (isNobodyKnownThroughFriends()) return { status: '1', professionals: [], total: 0 };
      const reply = await callServer(
        GetTovisProfessionalsWithData,
        {
          Specialization: '',
          City: '',
          Area: '',
          ProvName: '',
          UserType: 0,
          State: '',
          LatLongFlag: 1,
          ExtendedSrch: 1,
          GlobalProTypeID: 0,
          ...from,
        },
        { signal },
      );
      // A list without rows says nothing about the count, and a count of 0 would end all further searches.
      if (reply && reply.professionals.length > 0) {
        keepThroughFriends(reply.total || reply.professionals.length);
        discovery.m_nFullDtlsLoadedFrom = 0;
      }
      return reply;
    },
    draw: othersRows,
    get nobody() {
      return isNobodyKnownThroughFriends() ? nobodyThroughFriends() : m_arrNLMsgs.NoRslts;
    },
  };
}
