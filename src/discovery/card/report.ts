/** The dialog for reporting wrong details on a profile card. */
import { ManageReportIncorrectData } from '../../api/discovery.ts';
import { whileDisabled } from '../../core/busy.ts';
import { CloseModalPopUp, OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { check, clearProblem } from '../../core/forms.ts';
import { m_arrFullDetails } from '../../core/messages/discovery.ts';
import { save } from '../../core/server.ts';
import type { View } from '../../shell/view.ts';

/**
 * Lets a user tick the wrong details of a profile card or describe them in remarks, and sends both
 * as one report. `reportDialog` looks up the form when the card opens and returns the taps, which
 * the card adds to its own. Cancelling and a successful save end in the same function, which
 * closes the dialog and empties it.
 */
const DIALOG = 'ReportInCorrectDataModal';

/** The taps of the dialog, for a card of the given professional. */
export function reportDialog(view: View, RIDProfUserID: number) {
  const form = view.find<HTMLFormElement>(`#${DIALOG} form`);
  const remarks = view.find<HTMLTextAreaElement>('#txtRIDRemarks');
  // The complaint about an empty report is shown at this box on behalf of the whole form, so input
  // in any field clears it.
  const firstTick = view.find('#chkIsRIDName');
  const tick = (id: string) => (view.find<HTMLInputElement>(id).checked ? 1 : 0);
  form.addEventListener('input', () => clearProblem(firstTick));

  function OpenReportPopup(): void {
    // Cancelling resets the form, but a reset fires no `input` event, so an old complaint would
    // still be there.
    clearProblem(firstTick);
    OpenModalPopUp(DIALOG);
  }

  function FD_CancelClick(): void {
    CloseModalPopUp(DIALOG);
    form.reset();
  }

  async function FD_SaveRIData(): Promise<void> {
    const button = view.find<HTMLButtonElement>('#btnRIDSave');
    const report = {
      RIDProfession: tick('#chkIsRIDProfession'),
      RIDAddress: tick('#chkIsRIDAddress'),
      RIDCity: tick('#chkIsRIDCity'),
      RIDPhoneNo: tick('#chkIsRIDPhoneNo'),
      RIDRemarks: remarks.value.trim(),
      RIDProfUserID,
      Action: 0,
      ID: 0,
      RIDArea: tick('#chkIsRIDArea'),
      RIDName: tick('#chkIsRIDName'),
    } as const;
    // One tick or some remarks will do. Remarks of blanks alone are trimmed to nothing and don't
    // count.
    const hasContent = report.RIDRemarks !== '' || form.querySelector(':checked') !== null;
    if (!check(firstTick, hasContent, m_arrFullDetails.CheckIncDtls)) return;
    // The button is disabled during the call, so a second tap can't send the report twice.
    const reply = await whileDisabled(button, () =>
      save(ManageReportIncorrectData, report, { failText: m_arrFullDetails.FailedRID }),
    );
    // After a failure the dialog stays open with its entries, ready for another try.
    if (!reply) return;
    ZNAlert(m_arrFullDetails.SuccRID);
    FD_CancelClick();
  }

  return { OpenReportPopup, FD_CancelClick, FD_SaveRIData };
}
