/** "Create Post": a text for the wall, with at most one picture. */
import '../../screens/MAddBlog.css';
import { WallPictureUpload } from '../../api/uploads.ts';
import { ManageUserBlogInfo } from '../../api/wall.ts';
import { CloseModalPopUp, OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { check } from '../../core/forms.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { m_arrAddBlogMsgs } from '../../core/messages/workspace.ts';
import { save } from '../../core/server.ts';
import { phone } from '../../core/state.ts';
import { withBreakMarks } from '../../core/text.ts';
import { type ChosenPicture, ManageFileChooseOperation } from '../../device/pictures/chooser.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import type { PictureSource } from '../../platform/phone.ts';
import markup from '../../screens/MAddBlog.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { returnToList } from '../lists.ts';

const PICTURE_DIALOG = 'ConfirmModalBlog';

export const postEditor: Screen = { markup, open };

function open(view: View): Behaviour {
  const text = view.find<HTMLTextAreaElement>('#txtBlogNotes');
  /** Picked in the dialog. It is attached only by "Add", so closing the dialog in any other way discards it. */
  let picked: ChosenPicture | undefined;
  let attached: ChosenPicture | undefined;
  view.find('#btnBlogPic').hidden = phone.hasNoCamera === true;

  function pick(picture: ChosenPicture | undefined): void {
    picked = picture;
    view.find<HTMLInputElement>('#txtBlogPic').value = picture?.file.name ?? '';
  }

  function attach(picture: ChosenPicture | undefined): void {
    attached = picture;
    const preview = view.find<HTMLImageElement>('#ImgBlog img');
    if (picture) preview.src = picture.preview;
    preview.hidden = !picture;
    view.find('#supCancelImage').hidden = !picture;
    view.find('#divAddImages').hidden = !!picture;
  }

  function Blog_OpenBlogImagePopup(): void {
    pick(undefined);
    OpenModalPopUp(PICTURE_DIALOG);
  }

  async function SelectBlogImage(source: PictureSource): Promise<void> {
    const picture = await ManageFileChooseOperation('wall', source, view.signal);
    if (picture) pick(picture);
  }

  function fnAddBlogImage(): void {
    attach(picked);
    if (picked) CloseModalPopUp(PICTURE_DIALOG);
    else ZNAlert(m_arrMsgs.msgSlctValidFileType);
  }

  async function ManageBlogInfo(): Promise<void> {
    const Notes = withBreakMarks(text.value.trim());
    if (!check(text, Notes !== '', m_arrAddBlogMsgs.msgEntrBlogNotes)) return;
    const picture = attached;
    const reply = await save(
      ManageUserBlogInfo,
      {
        strBlogTitle: '',
        nWithImage: picture ? 1 : 0,
        nCategoryID: 0,
        ImgExt: picture?.extension ?? '',
        Notes,
      },
      { failText: m_arrAddBlogMsgs.msgFldSaveBlogInfo },
    );
    if (!reply) return;
    ZNAlert(m_arrAddBlogMsgs.msgSuccSave);
    text.value = '';
    const BlogFileImagePath = reply.picturePath;
    if (picture && BlogFileImagePath) {
      await UploadFile(WallPictureUpload, picture.file, { BlogFileImagePath }, { signal: view.signal });
    }
    await returnToList(view, 'MBlogInfo.htm');
  }

  return {
    taps: {
      Blog_OpenBlogImagePopup,
      SelectBlogImage,
      fnAddBlogImage,
      DeleteBlogImage: () => attach(undefined),
      ManageBlogInfo,
    },
  };
}
