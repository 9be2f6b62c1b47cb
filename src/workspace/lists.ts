/** What the client list and the wall share: deleting a row, and the return from a form that changed the list. */

import type { Method } from '../api/method.ts';
import { confirmAndSave } from '../core/confirmedSave.ts';
import { m_strmsgAjaxTimeOut, ZNAlert } from '../core/dialogs.ts';
import { isOnLineMode } from '../core/online.ts';
import { goBack } from '../shell/navigation.ts';
import type { Page } from '../shell/pages.ts';
import { ReloadCurrPage } from '../shell/screens.ts';
import type { ServerContent } from '../shell/serverContent.ts';
import { shell } from '../shell/state.ts';
import type { View } from '../shell/view.ts';

/** Asks, deletes, tells the outcome, and loads the list again if the row is gone. */
export async function deleteRow<Request extends object, Reply extends object>(
  list: Pick<ServerContent<unknown>, 'expire' | 'reload'>,
  method: Method<Request, Reply>,
  request: NoInfer<Request>,
  texts: Record<'question' | 'deleted' | 'refused', string>,
): Promise<void> {
  if (!isOnLineMode()) return;
  const isDeleted = await confirmAndSave(method, request, {
    question: texts.question,
    deletes: true,
    confirmed: list.expire,
    doneText: texts.deleted,
    failText: m_strmsgAjaxTimeOut,
    onRefusal: () => ZNAlert(texts.refused),
  });
  if (isDeleted) await list.reload();
}

/** After a form's save. A user who went back while it ran sees a list from before the save, so that is reloaded. */
export async function returnToList(form: View, list: Page): Promise<void> {
  if (!form.signal.aborted) await goBack();
  else if (shell.m_strCurrPage === list) await ReloadCurrPage();
}
