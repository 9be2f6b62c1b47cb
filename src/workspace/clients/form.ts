/** The form for one client: new, or the row that it is opened with. */
import '../../screens/MAddClient.css';
import { type ClientRow, ManageProfClientInfo as saveMethod } from '../../api/clients.ts';
import { ClientPictureUpload } from '../../api/uploads.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { check, checkFilled, fillFields, straightenQuotes } from '../../core/forms.ts';
import { m_arrAddClientMsgs } from '../../core/messages/workspace.ts';
import { save } from '../../core/server.ts';
import { checkMobileRegExpr, checkSpeclChrsRegExpr, IsEmailValid } from '../../core/text.ts';
import { PrepareExtension } from '../../device/pictures/chooser.ts';
import { bindPictureField, type PictureField } from '../../device/pictures/field.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import markup from '../../screens/MAddClient.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { returnToList } from '../lists.ts';

/**
 * Shown from two places: while the user types, through `warnOfCharacters`, and again when
 * `isValid` stops a save. It describes in words what `checkSpeclChrsRegExpr` accepts, so the two
 * have to change together.
 */
const msgNotesCharacters =
  'Only the following characters are allowed in the client notes – Alpha(a-z), Numeric(0-9), Special Characters ({ \' ( ) & $ # % @ * ! ~ - _ / \\ |. ,< > ^ ? ; : = [ ] + - " } ';

export const clientForm: Screen<ClientRow | undefined> = { markup, open };

/**
 * `edited` decides the mode for the whole life of the form: undefined means a new client, a row
 * means that client is changed. There is no `start`, because the row arrives complete from the
 * list and nothing has to be fetched.
 */
function open(view: View, edited: ClientRow | undefined): Behaviour {
  const name = view.find<HTMLInputElement>('#txtCLName');
  const mobile = view.find<HTMLInputElement>('#txtCLEMobileNo');
  const email = view.find<HTMLInputElement>('#txtCLEmail');
  const notes = view.find<HTMLTextAreaElement>('#txtClientNotes');
  const picture = bindPictureField(view.find('#ImgClient'), 'client', view.signal);

  if (edited) EditClientInfoDetails(edited);
  bindTypingRules(view.root, {
    txtCLName: { ...typing.clientName, longest: 50, error: 'lblCLName' },
    txtCLEMobileNo: { ...typing.mobile, error: 'lblCLEMobileNo' },
    txtCLEmail: { longest: 255, error: 'lblCLEmail' },
  });
  warnOfCharacters(notes);

  // Spreads the row over the inputs. The picture field takes the stored path under the name `IP`,
  // which `pictureFields` later reads back from `saved`. The ID of the client to update isn't
  // copied into the form; the save takes it from `edited`.
  function EditClientInfoDetails({ ID, DN, MN, E, N, IM, IC }: ClientRow): void {
    view.find('#divAddEditClient').textContent = 'Edit Client';
    fillFields(view.root, { txtCLName: DN, txtCLEMobileNo: MN, txtCLEmail: E, txtClientNotes: N });
    picture.reset({ ID, IP: IM, IC });
  }

  // The chain stops at the first check that fails, so the user hears of one problem at a time, in
  // the order of the fields. An empty mobile number is caught before its pattern is tested and so
  // gets its own message. The email address may be left out.
  function isValid(): boolean {
    return (
      checkFilled(name, m_arrAddClientMsgs.msgEntrClientName) &&
      check(mobile, mobile.value !== '', m_arrAddClientMsgs.msgEntrClientMob) &&
      check(mobile, checkMobileRegExpr(mobile.value), m_arrAddClientMsgs.IndianMobNo) &&
      check(
        email,
        !email.value || IsEmailValid(email.value.trim()),
        m_arrAddClientMsgs.msgJSAlertValidEmail,
      ) &&
      check(notes, checkSpeclChrsRegExpr(notes.value.trim()), msgNotesCharacters)
    );
  }

  async function ManageClientInfo(): Promise<void> {
    if (!isValid()) return;
    // Read before the save is awaited, at the same moment as `pictureFields`. The file uploaded
    // afterwards is therefore the one whose extension was sent, even if the user picks another
    // picture meanwhile.
    const { chosen } = picture;
    // An `AutoID` of 0 stands for a new client.
    const reply = await save(
      saveMethod,
      {
        ...pictureFields(picture),
        Notes: notes.value.trim(),
        Mobile: mobile.value,
        ClientName: name.value.trim(),
        Email: email.value.trim(),
        AutoID: edited?.ID ?? 0,
      },
      { failText: m_arrAddClientMsgs.msgFldSaveClientInfo },
    );
    // Without a reply the form stays open with its input, so the user can try again.
    if (!reply) return;
    ZNAlert(edited ? m_arrAddClientMsgs.msgUpdSuccSave : m_arrAddClientMsgs.msgSuccSave);
    const ClientFileImagePath = reply.picturePath;
    // A picture that is merely kept also sends `nWithImage` 1, but there is no new file for it.
    // The upload needs the path from the reply, so it can't run before the save or beside it.
    if (chosen && ClientFileImagePath) {
      await UploadFile(ClientPictureUpload, chosen.file, { ClientFileImagePath }, { signal: view.signal });
    }
    await returnToList(view, 'MClientInfo.htm');
  }

  return { taps: { ManageClientInfo } };
}

/** Warns when a character that can't be saved appears, not again at each key after it. */
function warnOfCharacters(notes: HTMLTextAreaElement): void {
  let wasValid = true;
  notes.addEventListener('input', () => {
    straightenQuotes(notes);
    const isValid = checkSpeclChrsRegExpr(notes.value);
    // Only the step from valid to invalid warns. If the text is valid, invalid, invalid, valid and
    // invalid after five inputs, the second and the fifth warn.
    if (wasValid && !isValid) ZNAlert(msgNotesCharacters);
    wasValid = isValid;
  });
}

/**
 * A newly chosen picture wins over whatever was saved or removed before. Without one, a saved
 * picture counts unless it was removed.
 */
function pictureFields({ chosen, saved, isRemoved }: PictureField): { nWithImage: 0 | 1; ImgExt: string } {
  if (chosen) return { nWithImage: 1, ImgExt: chosen.extension };
  if (!saved || isRemoved) return { nWithImage: 0, ImgExt: '' };
  // Cuts the path at its first question mark, so "a/b.jpg?v=2" is handed on as "a/b.jpg" and the
  // query can't end up in the extension.
  return { nWithImage: 1, ImgExt: PrepareExtension(saved.IP.replace(/\?.*/s, '')) };
}
