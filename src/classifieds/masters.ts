/** The server's two lists of categories. The last reply of each is kept for the whole run. */
import { GetQACategoryMaster, GetQADDLCategoryMaster } from '../api/classifieds.ts';
import { type CallOptions, callServer } from '../core/server.ts';
import { classifieds } from './state.ts';

/** Loads the categories that posts are made in. False if none arrived. */
export async function GetQorAdCategories(options: CallOptions): Promise<boolean> {
  const rows = (await callServer(GetQACategoryMaster, {}, options))?.categories ?? [];
  if (rows.length > 0) classifieds.m_strArrCategories = rows;
  return rows.length > 0;
}

/** Loads the categories of the list's filter. False if none arrived. */
export async function GetQorAdDDLCategories(options: CallOptions): Promise<boolean> {
  const rows = (await callServer(GetQADDLCategoryMaster, {}, options))?.categories ?? [];
  if (rows.length > 0) classifieds.m_strArrDDLCategories = rows;
  return rows.length > 0;
}

/** A post's layout depends on the categories' names, so whatever draws one waits for them. */
export async function areCategoriesKnown(signal: AbortSignal): Promise<boolean> {
  return classifieds.m_strArrCategories.length > 0 || GetQorAdCategories({ signal, failText: null });
}
