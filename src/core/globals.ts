/** Global values from the server: its time, which the app uses as today, and its limits. */
import { GetGlobalValues as globalValues, GetServerDateTime as serverDateTime } from '../api/core.ts';
import { ParseDDMMYYYToDate } from './dates.ts';
import { callServer } from './server.ts';
import { core } from './state.ts';

let timeArrived: () => void;
/** Resolves when the server's time first arrives, by either call. */
export const serverTimeKnown = new Promise<void>((resolve) => {
  timeArrived = resolve;
});

function keepServerTime(time: string | undefined): boolean {
  if (!time) return false;
  core.m_strServerDtTime = time;
  timeArrived();
  return true;
}

/** Whether the time arrived. */
export async function GetServerDateTime(signal?: AbortSignal): Promise<boolean> {
  const reply = await callServer(serverDateTime, {}, { signal });
  return keepServerTime(reply?.status);
}

export async function GetGlobalValues(): Promise<void> {
  const reply = await callServer(globalValues, {});
  keepServerTime(reply?.status);
  core.m_nGlobalFileSize = reply?.megabytes || core.m_nGlobalFileSize;
}

/** Whether a stored server time is from before today. False if it is unreadable or today is unknown. */
export function isFromEarlierDay(serverTime: string | null): boolean {
  const today = dayOf(core.m_strServerDtTime);
  if (!today || !serverTime) return today !== undefined;
  const day = dayOf(serverTime);
  return day !== undefined && day < today;
}

function dayOf(serverTime: string): Date | undefined {
  return ParseDDMMYYYToDate(serverTime.slice(0, 10));
}
