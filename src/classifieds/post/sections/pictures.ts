/** The picture slots. Nothing is sent until the post has been saved. */
import { DeleteQorAdImages, MAX_POST_PICTURES } from '../../../api/classifieds.ts';
import { escapeText } from '../../../api/envelope.ts';
import { PostPictureUpload } from '../../../api/uploads.ts';
import { WAIT_DIALOG } from '../../../core/busy.ts';
import { CloseModalPopUp, OpenModalPopUp } from '../../../core/dialogs.ts';
import { html } from '../../../core/markup.ts';
import { m_arrQorAdMsgs as msgs } from '../../../core/messages/classifieds.ts';
import { identity, save } from '../../../core/server.ts';
import { PrepareExtension } from '../../../device/pictures/chooser.ts';
import { bindPictureField, type PictureField } from '../../../device/pictures/field.ts';
import { msgTransferFailed, UploadFile } from '../../../device/pictures/upload.ts';
import { within } from '../../../device/within.ts';
import { classifieds } from '../../state.ts';
import { addCard, type Form, type Section } from '../section.ts';

/** After this time only the busy overlay stays, so that back works again on a slow line. */
const WAIT_DIALOG_TIME = 1500;

export function pictures(form: Form): Section {
  const { view, post } = form;
  // Slots are numbered from 1 in their ids and labels, while `post.I` is indexed from 0: the
  // button `ImgQorAd1` shows `post.I[0]`.
  const numbers = Array.from({ length: MAX_POST_PICTURES }, (_, at) => at + 1);
  const buttons = numbers.map(
    (number) =>
      html`<button id="ImgQorAd${number}" class="picture-field" aria-label="Image ${number}"></button>`,
  );
  addCard(
    form,
    html`<fieldset><legend>Attach Images (Optional)</legend><div class="picture-slots">${buttons}</div></fieldset>`,
  );

  let lastExtension = '';
  const slots = view.findAll('.picture-field').map((button, at) => {
    const slot = bindPictureField(button, 'post', view.signal, ({ chosen }) => {
      // Holds the extension of the picture chosen last, in whichever slot. Clearing a slot keeps
      // the earlier value, but still marks the form as changed.
      lastExtension = chosen?.extension ?? lastExtension;
      form.markChanged();
    });
    slot.reset(post?.I[at]);
    return slot;
  });

  return {
    fill(record) {
      // One slot with a new or a saved picture is enough for 1.
      record.nWithImage = slots.some((slot) => slot.chosen ?? slot.saved) ? 1 : 0;
      record.ImgExt = lastExtension;
    },
    // Runs after the save because each upload and each deletion needs the post's id. If no slot
    // has a new picture or a removal, it returns true at once and neither the dialog nor
    // `picturesSent` is touched.
    async afterSave(postId) {
      if (!slots.some((slot) => slot.chosen ?? slot.isRemoved)) return true;
      const sending = ManagePQAMultipleImages(slots, postId, view.signal);
      // The promise of an earlier post is included, so `picturesSent` waits for its pictures as
      // well as these. `allSettled` never rejects, so a failed upload cannot break whatever waits
      // for it. On the first post the earlier value is undefined, which counts as settled.
      classifieds.picturesSent = Promise.allSettled([classifieds.picturesSent, sending]);
      OpenModalPopUp(WAIT_DIALOG);
      // Not awaited: closing the dialog and finishing the uploads are independent, and the caller
      // gets `sending` itself, which may take far longer than the dialog is shown.
      within(WAIT_DIALOG_TIME, sending, view.signal).then(() => CloseModalPopUp(WAIT_DIALOG));
      return sending;
    },
  };
}

/**
 * Sends the slots one after the other, since the server keeps pictures in the order of their arrival. Each failure is
 * reported. Returns whether the last upload succeeded.
 */
async function ManagePQAMultipleImages(
  slots: PictureField[],
  postId: string,
  signal: AbortSignal,
): Promise<boolean> {
  let isUploaded = false;
  for (const { saved, chosen, isRemoved } of slots) {
    const savedId = saved?.ID ?? 0;
    // A chosen file goes before a removal, so a slot that was emptied and filled again makes a
    // single upload. That upload carries the saved picture's id as the one to replace, or 0 if the
    // slot had none. Awaiting inside the loop keeps the slots in order; starting the uploads
    // together would lose it.
    if (chosen) isUploaded = await SaveQorAdImage(postId, savedId, chosen.file, signal);
    else if (isRemoved)
      await save(
        DeleteQorAdImages,
        { QAImgAutoId: savedId, QAId: postId },
        { failText: msgs.msgFldDlteQAImg, mayLeave: true },
      );
  }
  return isUploaded;
}

async function SaveQorAdImage(
  postId: string,
  replaced: number,
  file: File,
  signal: AbortSignal,
): Promise<boolean> {
  // The names given here become the keys of the JSON in `strData`, so renaming a variable changes
  // what is sent. This is why `UserId` is turned into `UserID`.
  const { LoginTrkId, UserId: UserID, LogMobileNo } = identity();
  const ImageExtension = PrepareExtension(file.name);
  const details = { LoginTrkId, UserID, PQAId: postId, PQAAutoID: replaced, ImageExtension, LogMobileNo };
  const fields = {
    QorAdFileImagePath: '',
    strData: escapeText(JSON.stringify(details)),
    POSTID: postId,
  };
  return (
    (await UploadFile(PostPictureUpload, file, fields, { signal, refusedText: msgTransferFailed })) !== null
  );
}
