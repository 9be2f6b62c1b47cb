/** The profile picture. Choosing and removing it are saved at once, without the form. */

import { DeleteUserProfileImage } from '../../api/account.ts';
import { ProfilePictureUpload } from '../../api/uploads.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { stored } from '../../core/store.ts';
import { bindPictureField, type PictureField } from '../../device/pictures/field.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import { FULL_SIZE_EXISTS } from '../../device/pictures/viewer.ts';
import type { View } from '../../shell/view.ts';
import { changeOwnRecord } from '../user/record.ts';

/**
 * Ties the profile picture field to the server, so that a change takes effect without the form
 * being saved. The field's callback first puts the saved picture back, then uploads the chosen
 * file or, if none was chosen, asks to remove the current one. Only after success do the user's
 * record and the field take the new state.
 */
export function bindProfilePicture(view: View): PictureField {
  return bindPictureField(view.find('#ImgProfile'), 'profile', view.signal, (field) => {
    // Read before the reset below, which returns the field to its saved state.
    const { chosen } = field;
    // The old picture stays until the server has accepted the change.
    field.reset(field.saved);
    return chosen ? SaveProfilePic(field, chosen.file, view.signal) : EP_DeletePctre(field);
  });
}

async function SaveProfilePic(field: PictureField, file: File, signal: AbortSignal): Promise<void> {
  const upload = await UploadFile(ProfilePictureUpload, file, {}, { signal });
  if (!upload) return;
  stored.write('EPImagePath', upload.path);
  changeOwnRecord({ UIP: upload.path, IC: FULL_SIZE_EXISTS });
  // Makes the uploaded picture the field's saved one, so a later change that fails falls back to
  // it.
  field.reset({ ID: 0, IP: upload.path, IC: FULL_SIZE_EXISTS });
  ZNAlert(m_arrMsgs.msgSuccUpdPrfPctre);
}

async function EP_DeletePctre(field: PictureField): Promise<void> {
  const texts = {
    question: m_arrEdtPrfleMsgs.msgCnfrmPrfleImgDlte,
    deletes: true,
    doneText: m_arrEdtPrfleMsgs.msgSuccDltePrfleImage,
    failText: m_arrEdtPrfleMsgs.msgFldDltePrfleImg,
  };
  // Without a confirmed removal the record and the field keep the picture.
  if (!(await confirmAndSave(DeleteUserProfileImage, {}, texts))) return;
  changeOwnRecord({ UIP: '' });
  field.reset();
}
