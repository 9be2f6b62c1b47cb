/** The pictures of one of the user's locations as tiles, followed by empty tiles up to the limit. */
import '../../device/pictures/field.css';
import {
  DeleteUserLocationImages,
  GetLocationsImageDetails,
  InsertUserLocationImages,
  type LocationImageRow,
} from '../../api/places.ts';
import { LocationPictureUpload } from '../../api/uploads.ts';
import { confirmAndSave } from '../../core/confirmedSave.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { html, show, tapFor } from '../../core/markup.ts';
import { m_arrLocationsMsgs } from '../../core/messages/account.ts';
import { callServer, rowsIn, save } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { numberOf } from '../../core/values.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import type { ChosenPicture } from '../../device/pictures/chooser.ts';
import { Cmn_OpenImagesLinks } from '../../device/pictures/sheet.ts';
import { UploadFile } from '../../device/pictures/upload.ts';

export type StripName = 'main' | 'further';

export interface LocationPictures {
  location: number;
  pictures: LocationImageRow[];
  /** How many it may have. */
  limit: number;
}

const tap = tapFor<{ Lctns_ViewImages(strip: StripName, picture: number): unknown }>();

/** Guards the screen against a nonsensical limit. */
const MOST_TILES = 100;

export function pictureTiles(name: StripName, element: HTMLElement, signal: AbortSignal) {
  const nextSignal = latest({ signal });
  let shown: LocationPictures = { location: 0, pictures: [], limit: 0 };

  function draw(these: LocationPictures): void {
    nextSignal();
    shown = these;
    const tile = (id: number, label: string, image?: unknown) =>
      html`<button type="button" class="picture-field" aria-label="${label}" ${tap('Lctns_ViewImages', name, id)}
        ><i class="icon" data-icon="camera"></i>${id > 0 && html`<img src="${PrepareDefaultImage(image)}" alt="" loading="lazy">`}</button>`;
    const pictures = these.pictures.map(({ ID, IP }, at) => tile(numberOf(ID), `Photo ${at + 1}`, IP));
    const free = Math.min(these.limit, MOST_TILES) - pictures.length;
    show(element, html`${pictures}${Array.from({ length: free }, () => tile(0, 'Add a picture'))}`);
  }

  async function load(LocationID: number): Promise<void> {
    const options = { signal: nextSignal(), overlay: false };
    const reply = await callServer(GetLocationsImageDetails, { LocationID }, options);
    if (reply?.[0] !== '1') return;
    draw({ location: LocationID, pictures: rowsIn(reply[1]), limit: numberOf(reply[2]) || shown.limit });
  }

  /** Opens the sheet on a picture, or on an empty tile for 0. True when the location's pictures may have changed. */
  async function open(id: number): Promise<boolean> {
    const { location, pictures } = shown;
    const choice = await Cmn_OpenImagesLinks('location', id ? { id, pictures } : undefined, signal);
    if (!choice) return false;
    const isChanged = await (choice === 'remove'
      ? DeleteLocationImage(location, id)
      : SaveLocationImage(location, id, choice, signal));
    if (shown.location !== location) return true;
    // A removed picture goes even if the others can't be fetched again.
    if (isChanged && choice === 'remove')
      draw({ ...shown, pictures: pictures.filter(({ ID }) => numberOf(ID) !== id) });
    // After a failure too, since perhaps only the reply was lost.
    load(location);
    return true;
  }

  return { draw, load, open };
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
    {
      isSaved: ([status, , folder, name]) => status === '1' && Boolean(folder && name),
      failText,
      mayLeave: true,
    },
  );
  if (!reply) return false;
  const fields = { LFileImagePath: `${reply[2]}${reply[3]}` };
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
      doneText: m_arrLocationsMsgs.msgSuccDlteLctnImage,
      failText: m_arrLocationsMsgs.msgFldDlteLctnImg,
    },
  );
}
