/** Lists from the server: an empty one is told from one that didn't load. */
import type { DataSet, Json } from '../api/method.ts';
import { m_strmsgAjaxError } from './dialogs.ts';
import { rowsIn } from './server.ts';
import { parseJson } from './store.ts';

/**
 * The rows in a reply's second slot; undefined if the list didn't load: no reply came, or it holds no list. Some
 * methods answer with an empty text when there are no rows.
 */
export function loadedRows<Row>(
  reply: readonly [status?: string, rows?: Json<DataSet<Row>>, ...rest: unknown[]] | null,
): Row[] | undefined {
  const text = reply?.[1];
  return text === '' || parseJson(text) ? rowsIn(text) : undefined;
}

/** What stands in place of a list without rows: `noRows`, or that it didn't load. */
export function textInsteadOf(rows: readonly unknown[] | undefined, noRows: string): string {
  if (!rows) return m_strmsgAjaxError;
  return rows.length > 0 ? '' : noRows;
}
