/** The number of searchable professionals, in lakh, for the intro and the search home. */
import { GetLnchProfessionalsConnectedCount, GetProfessionalsConnectedCount } from '../api/discovery.ts';
import type { ReplyOf } from '../api/method.ts';
import { html, type Markup } from '../core/markup.ts';
import { callServer } from '../core/server.ts';
import { discovery } from './state.ts';

export async function GetProfsConnectedCount(): Promise<void> {
  keepCount(await callServer(GetProfessionalsConnectedCount, {}));
}

/** The same before anyone has signed in; undefined when the server gives no count. */
export async function GetLnchProfsConnectedCount(signal: AbortSignal): Promise<Markup | undefined> {
  const reply = await callServer(GetLnchProfessionalsConnectedCount, {}, { signal });
  return keepCount(reply) ? professionalsBanner() : undefined;
}

export function professionalsBanner(): Markup {
  return html`Search from over <b>${discovery.m_strProfCnctdCnt}</b>&nbsp;lakh professionals`;
}

function keepCount(reply: ReplyOf<typeof GetProfessionalsConnectedCount> | null): boolean {
  if (!reply) return false;
  discovery.m_strProfCnctdCnt = reply.count || discovery.m_strProfCnctdCnt;
  return true;
}
