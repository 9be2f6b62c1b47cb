/** The pictures of business locations. A new one is registered first, and its file is then uploaded to the path handed out. */
import { DeleteUserLocationImages, InsertUserLocationImages } from '../../src/api/places.ts';
import { LocationPictureUpload } from '../../src/api/uploads.ts';
import { insert } from '../database.ts';
import { type Call, type Handler, handle, refused } from '../method.ts';
import { reservePath } from '../uploads/files.ts';
import { handleReservedUpload } from '../uploads/handler.ts';

/** How many pictures a business location may have. */
export const PICTURE_LIMIT = 15;

export const pictureUploads = [handleReservedUpload(LocationPictureUpload, 'LFileImagePath')];

export const pictureMethods: Handler[] = [
  handle(InsertUserLocationImages, ({ LocationId, LIAutoID, ImageExtension }, call) => {
    if (!ownsLocation(LocationId, call)) return refused();
    const id = LIAutoID ? existingPicture(LocationId, LIAutoID, call) : newPicture(LocationId, call);
    if (!id) return refused();
    const cell = { table: 'locationPictures', column: 'path', id };
    const [folder = '', name = ''] = reservePath(call, LocationPictureUpload, cell, ImageExtension).split(
      '/',
    );
    return { folder: `${folder}/`, name };
  }),

  handle(DeleteUserLocationImages, ({ LocationId, LIAutoId }, call) => {
    if (!ownsLocation(LocationId, call) || !existingPicture(LocationId, LIAutoId, call)) return refused();
    call.db.prepare('DELETE FROM locationPictures WHERE id = ?').run(LIAutoId);
    return {};
  }),
];

function ownsLocation(location: number, { db, userId }: Call): boolean {
  return (
    db.prepare('SELECT 1 FROM locations WHERE id = ? AND userId = ?').get(location, userId) !== undefined
  );
}

function existingPicture(location: number, id: number, { db }: Call): number | undefined {
  return db
    .prepare<[number, number], { id: number }>(
      'SELECT id FROM locationPictures WHERE id = ? AND locationId = ?',
    )
    .get(id, location)?.id;
}

/** A row without a path waits for its file. Only the newest waits, so failed uploads use up no places. */
function newPicture(locationId: number, { db }: Call): number | undefined {
  db.prepare(`DELETE FROM locationPictures WHERE locationId = ? AND path = ''`).run(locationId);
  const pictures = db.prepare('SELECT 1 FROM locationPictures WHERE locationId = ?').all(locationId);
  return pictures.length < PICTURE_LIMIT
    ? insert(db, 'locationPictures', { locationId, path: '' })
    : undefined;
}
