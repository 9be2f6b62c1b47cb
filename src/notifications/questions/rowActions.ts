/** What the icons of a row do. Each asks first, and reloads the list if the user is still on it. */
import {
  DeleteRFSIDFromList as hideMethod,
  QuestionChange,
  type ReceivedQuestionRow,
  ResponseType,
  UpdateRequestForService,
} from '../../api/questions.ts';
import { isConfirmed, ZNAlert } from '../../core/dialogs.ts';
import { m_arrRFSMsgs as messages } from '../../core/messages/notifications.ts';
import { noErrorIn, save } from '../../core/server.ts';
import type { Listing } from './listing.ts';
import { saveResponse } from './respondForm.ts';

const CHANGES = {
  [QuestionChange.answered]: {
    question: messages.msgResponseConfirm,
    done: messages.msgSuccUpdateRqServiceForFulFil,
    failText: messages.msgFailUpdateRqServiceForFulFil,
  },
  [QuestionChange.deleted]: {
    question: messages.msgDeleteConfirm,
    done: messages.msgSuccUpdateRqServiceForClose,
    failText: messages.msgFailUpdateRqServiceForClose,
  },
};

export function rowActions(listing: Listing) {
  /** Returns whether the change was made. */
  async function change(question: string, send: () => Promise<unknown>, done: string): Promise<boolean> {
    const { tab } = listing;
    if (!(await isConfirmed(question, { proceed: 'OK', cancel: 'Cancel' })) || !(await send())) return false;
    ZNAlert(done);
    if (listing.tab === tab) await listing.reload(tab);
    return true;
  }

  return {
    UpdateRequestStatus(ID: number, Type: QuestionChange): Promise<boolean> {
      const { question, done, failText } = CHANGES[Type];
      return change(question, () => save(UpdateRequestForService, { Type, ID }, { failText }), done);
    },

    DeleteRFSIDFromList(RFSID: number): Promise<boolean> {
      const options = { isSaved: noErrorIn(1), failText: messages.msgFailDelQstn };
      return change(
        messages.msgPubDeleteConfirm,
        () => save(hideMethod, { RFSID }, options),
        messages.msgSuccDelQstn,
      );
    },

    DeleteRequestInfo(row: ReceivedQuestionRow): Promise<boolean> {
      const drop = () => saveResponse(row, ResponseType.drop, '');
      return change(messages.msgRecDeleteConfirm, drop, messages.msgSuccDelteRspnse);
    },
  };
}
