/** What the server tells every app: its time, which is the app's today, and its limits. */
import { GetGlobalValues as globalValues, GetServerDateTime as serverDateTime } from '../api/core.ts';
import { callServer } from './server.ts';
import { core } from './state.ts';

export async function GetServerDateTime(): Promise<void> {
  const reply = await callServer(serverDateTime, {});
  if (reply?.[0]) core.m_strServerDtTime = reply[0];
}

export async function GetGlobalValues(): Promise<void> {
  const reply = await callServer(globalValues, {});
  if (reply?.[0]) core.m_strServerDtTime = reply[0];
  core.m_nGlobalFileSize = Number.parseInt(reply?.[1] ?? '', 10) || core.m_nGlobalFileSize;
}
