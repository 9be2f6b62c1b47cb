/** The search for all professionals whom the user's friends recommend. */
import { GetTovisProfessionalsWithData } from '../api/discovery.ts';
import { m_arrNLMsgs } from '../core/messages/discovery.ts';
import { callServer } from '../core/server.ts';
import { core, Env } from '../core/state.ts';
import { isNobodyKnownThroughFriends, keepThroughFriends } from './homeCounts.ts';
import type { Search } from './keywordSearch.ts';
import { othersRows } from './results.ts';

/**
 * Builds a new search on each call, and the message for an empty result is picked at that moment
 * from the environment.
 */
export function throughFriends(): Search {
  return {
    visit: 'ExtendedSrch',
    async ask(from, ticket) {
      // Answers without asking the server; the array holds a status alone, with no total.
      if (isNobodyKnownThroughFriends()) return ['1'];
      // `from` is spread last, so its fields win over fixed ones of the same name.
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
        { ticket },
      );
      // The total is kept only with status '1' and when it isn't zero or missing; the reply is
      // returned unchanged either way.
      if (reply?.[0] === '1' && reply[2]) keepThroughFriends(reply[2]);
      return reply;
    },
    draw: othersRows,
    nobody: core.m_nEnv === Env.IosApp ? m_arrNLMsgs.NoRsltsForPCIOS : m_arrNLMsgs.NoRsltsForPC,
  };
}
