/** The pictures of one of the user's locations as tiles, followed by empty tiles up to the limit. */
import '../../device/pictures/field.css';
import {
  DeleteUserLocationImages,
  GetLocationsImageDetails,
  InsertUserLocationImages,
  type LocationImageRow,
  type UserLocationRow,
} from '../../api/places.ts';
import { LocationPictureUpload } from '../../api/uploads.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, tapFor } from '../../core/markup.ts';
import { m_arrLocationsMsgs } from '../../core/messages/account.ts';
import { callServer, save } from '../../core/server.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import type { ChosenPicture } from '../../device/pictures/chooser.ts';
import { Cmn_OpenImagesLinks } from '../../device/pictures/sheet.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { View } from '../../shell/view.ts';

export type StripName = 'main' | 'further';

const tap = tapFor<{ Lctns_ViewImages(strip: StripName, picture: number): unknown }>();

/** Guards the screen against a nonsensical limit. */
const MOST_TILES = 100;

export function pictureTiles(name: StripName, element: HTMLElement, view: View) {
  let location = 0;
  /** How many pictures it may have. */
  let limit = 0;

  const tile = (id: number, label: string, image = '') =>
    html`<button type="button" class="picture-field" aria-label="${label}" ${tap('Lctns_ViewImages', name, id)}
      ><i class="icon" data-icon="camera"></i>${id > 0 && html`<img src="${PrepareDefaultImage(image)}" alt="" loading="lazy">`}</button>`;

  const tiles = new ServerContent<LocationImageRow[]>(element, view, {
    async load(signal) {
      const options = { signal, overlay: false };
      const reply = await callServer(GetLocationsImageDetails, { LocationID: location }, options);
      limit = reply?.pictureLimit || limit;
      return reply?.pictures;
    },
    draw(pictures) {
      const free = Math.min(limit, MOST_TILES) - pictures.length;
      return html`${pictures.map(({ ID, IP }, at) => tile(ID, `Photo ${at + 1}`, IP))}${Array.from(
        { length: free },
        () => tile(0, 'Add a picture'),
      )}`;
    },
  });

  /** Opens the sheet on a picture, or on an empty tile for 0. True when the location's pictures may have changed. */
  async function open(id: number): Promise<boolean> {
    const changed = location;
    const pictures = tiles.data ?? [];
    const choice = await Cmn_OpenImagesLinks('location', id ? { id, pictures } : undefined, view.signal);
    if (!choice) return false;
    const isChanged = await (choice === 'remove'
      ? DeleteLocationImage(changed, id)
      : SaveLocationImage(changed, id, choice, view.signal));
    if (location !== changed) return true;
    // A removed picture goes even if the others can't be fetched again.
    if (isChanged && choice === 'remove') tiles.show(pictures.filter(({ ID }) => ID !== id));
    // After a failure too, since perhaps only the reply was lost.
    tiles.reload();
    return true;
  }

  return {
    load(id: number): Promise<void> {
      location = id;
      return tiles.reload();
    },
    /** Shows the pictures that the list of locations brought. */
    show({ LID, LI }: UserLocationRow, pictureLimit: number): void {
      location = LID;
      limit = pictureLimit;
      tiles.show(LI);
    },
    open,
  };
}

/** Registers the picture, as a new one or in place of another, and uploads it to the path that the server hands out. */
async function SaveLocationImage(
  LocationId: number,
  LIAutoID: number,
  { file, extension }: ChosenPicture,
  signal: AbortSignal,
): Promise<boolean> {
  const failText = m_arrLocationsMsgs.msgFldLctnImg;
  const reply = await save(
    InsertUserLocationImages,
    { LocationId, LIAutoID, ImageExtension: extension },
    { failText, mayLeave: true },
  );
  if (!reply) return false;
  const fields = { LFileImagePath: `${reply.folder}${reply.name}` };
  if (!(await UploadFile(LocationPictureUpload, file, fields, { signal, refusedText: failText })))
    return false;
  ZNAlert(m_arrLocationsMsgs.msgSuccSavedLctnImage);
  return true;
}

function DeleteLocationImage(LocationId: number, LIAutoId: number): Promise<boolean> {
  return confirmAndSave(
    DeleteUserLocationImages,
    { LIAutoId, LocationId },
    {
      question: m_arrLocationsMsgs.msgCnfrmLctnImgDlte,
      deletes: true,
      doneText: m_arrLocationsMsgs.msgSuccDlteLctnImage,
      failText: m_arrLocationsMsgs.msgFldDlteLctnImg,
    },
  );
}
