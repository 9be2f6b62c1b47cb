import type { Method } from '../api/method.ts';
import { isConfirmed, ZNAlert } from './dialogs.ts';
import { type SaveOptions, save } from './server.ts';

interface ConfirmedSaveOptions<Reply> extends SaveOptions<Reply> {
  /** Asked first, with "OK" and "Cancel". */
  question: string;
  /** What it deletes can't be restored. */
  deletes?: boolean;
  /** Runs after "OK", before the save. */
  confirmed?(): void;
  /** The toast after a success. */
  doneText?: string;
}

/** A save that needs the user's confirmation, such as a deletion. Returns whether it was made. */
export async function confirmAndSave<Request extends object, Reply extends object>(
  method: Method<Request, Reply>,
  request: NoInfer<Request>,
  { question, deletes, confirmed, doneText, ...options }: ConfirmedSaveOptions<NoInfer<Reply>>,
): Promise<boolean> {
  if (!(await isConfirmed(question, { proceed: 'OK', cancel: 'Cancel', deletes }))) return false;
  confirmed?.();
  if (!(await save(method, request, { mayLeave: true, ...options }))) return false;
  if (doneText) ZNAlert(doneText);
  return true;
}
