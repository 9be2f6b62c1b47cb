/** What the icons of a row do. Each asks first, and reloads the list. */
import {
  DeleteRFSIDFromList as hideMethod,
  ManageRFSResponseNew,
  QuestionChange,
  type ReceivedQuestionRow,
  ResponseType,
  UpdateRequestForService,
} from '../../api/questions.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { m_arrRFSMsgs as messages } from '../../core/messages/notifications.ts';
import type { QuestionListing } from './listing.ts';
import { responseRequest } from './respondForm.ts';

/**
 * Keyed by the same value that is sent to the server as Type, so the question asked can't differ
 * from the change made: QuestionChange.deleted picks msgDeleteConfirm and `deletes: true`. A
 * further kind of change needs its own entry here.
 */
const CHANGES = {
  [QuestionChange.answered]: {
    question: messages.msgResponseConfirm,
    doneText: messages.msgSuccUpdateRqServiceForFulFil,
    failText: messages.msgFailUpdateRqServiceForFulFil,
  },
  [QuestionChange.deleted]: {
    question: messages.msgDeleteConfirm,
    deletes: true,
    doneText: messages.msgSuccUpdateRqServiceForClose,
    failText: messages.msgFailUpdateRqServiceForClose,
  },
};

const HIDING = {
  question: messages.msgPubDeleteConfirm,
  doneText: messages.msgSuccDelQstn,
  failText: messages.msgFailDelQstn,
};

/**
 * Dropping a response goes through the same server operation as giving one, hence the shared
 * failure text.
 */
const DROPPING = {
  question: messages.msgRecDeleteConfirm,
  deletes: true,
  doneText: messages.msgSuccDelteRspnse,
  failText: messages.msgFailSaveRspnse,
};

export function rowActions(listing: QuestionListing) {
  // Handed on as a bare function, so `expire` must work without the listing as its `this`.
  const confirmed = listing.expire;

  /** Returns whether the change was made. */
  async function reloadAfter(change: Promise<boolean>): Promise<boolean> {
    // The confirmation has already been started by the caller; this only waits for it. Anything
    // but a true result leaves the list as it is, and a true one is passed on only after the
    // reload has finished.
    const isChanged = await change;
    if (isChanged) await listing.reload(listing.tab);
    return isChanged;
  }

  return {
    UpdateRequestStatus: (ID: number, Type: QuestionChange) =>
      reloadAfter(confirmAndSave(UpdateRequestForService, { Type, ID }, { ...CHANGES[Type], confirmed })),
    DeleteRFSIDFromList: (RFSID: number) =>
      reloadAfter(confirmAndSave(hideMethod, { RFSID }, { ...HIDING, confirmed })),
    // Takes the whole row, not just an id, because `responseRequest` needs its RI, RPUI and I.
    DeleteRequestInfo: (row: ReceivedQuestionRow) =>
      reloadAfter(
        confirmAndSave(ManageRFSResponseNew, responseRequest(row, ResponseType.drop, ''), {
          ...DROPPING,
          confirmed,
        }),
      ),
  };
}
