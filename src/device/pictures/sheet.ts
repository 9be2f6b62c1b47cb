/** The bottom sheet with which a picture is viewed, removed, taken or selected. */
import { whileDisabled } from '../../core/busy.ts';
import { OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { hostElement, html, type Markup, show } from '../../core/markup.ts';
import { m_arrQorAdMsgs } from '../../core/messages/classifieds.ts';
import { cmn_StoragePermissionCheck } from '../permissions.ts';
import { type ChosenPicture, ManageFileChooseOperation, type PictureKind } from './chooser.ts';
import { Cmn_ShowImagesInPopup, type Picture } from './viewer.ts';

/** The picture that was tapped, and the pictures that the viewer steps through. */
export interface ImageLinksInfo {
  id: number;
  pictures: Picture[];
}

/**
 * Opens the sheet on a picture, or on an empty place for one. Gives the new picture, "remove", or undefined when
 * there is nothing for the caller to do.
 */
export async function Cmn_OpenImagesLinks(
  kind: PictureKind,
  shown: ImageLinksInfo | undefined,
  signal: AbortSignal,
): Promise<ChosenPicture | 'remove' | undefined> {
  const option = await askForOption(shown !== undefined, signal);
  if (option === 'camera' || option === 'library') return ManageFileChooseOperation(kind, option, signal);
  if (option === 'view' && shown) Cmn_ShowImagesInPopup(shown.id, shown.pictures);
  return option === 'remove' ? option : undefined;
}

async function askForOption(hasPicture: boolean, signal: AbortSignal): Promise<string> {
  const sheet = hostElement<HTMLDialogElement>('DivImageLinks');
  if (sheet.open || signal.aborted) return '';
  show(sheet, options(hasPicture));
  const select = sheet.querySelector('#DivSelectPicture') as HTMLButtonElement;
  select.onclick = () => cmn_StorageCheckSselecPic(sheet, select);
  sheet.returnValue = '';
  OpenModalPopUp(sheet.id);

  const close = () => sheet.close('');
  signal.addEventListener('abort', close);
  await new Promise((closed) => sheet.addEventListener('close', closed, { once: true }));
  signal.removeEventListener('abort', close);
  return signal.aborted ? '' : sheet.returnValue;
}

function options(hasPicture: boolean): Markup {
  return html`<form method="dialog">
    ${
      hasPicture &&
      html`<button id="DivViewPicture" class="row" value="view"><i class="icon" data-icon="eye"></i>View Picture</button>
        <button id="DivRemovePicture" class="row" value="remove"><i class="icon" data-icon="trash"></i>Remove Picture</button>`
    }
    <button id="DivTakePicture" class="row" value="camera"><i class="icon" data-icon="camera"></i>Take Picture</button>
    <button id="DivSelectPicture" class="row" type="button"><i class="icon" data-icon="picture"></i>Select Picture</button>
    <button class="row" value=""><i class="icon" data-icon="close"></i>Cancel</button>
  </form>`;
}

/** The sheet stays open when access is refused. */
async function cmn_StorageCheckSselecPic(sheet: HTMLDialogElement, select: HTMLButtonElement): Promise<void> {
  const isAllowed = await whileDisabled(select, cmn_StoragePermissionCheck);
  // The sheet may have been closed meanwhile, or opened again for another picture.
  if (!sheet.open || !select.isConnected) return;
  if (isAllowed) sheet.close('library');
  else ZNAlert(m_arrQorAdMsgs.msgDeniedStoragePermission);
}
