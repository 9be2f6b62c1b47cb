/** The user's profile picture. */
import { DeleteUserProfileImage } from '../../src/api/account.ts';
import { ProfilePictureUpload } from '../../src/api/uploads.ts';
import { type Handler, handle } from '../method.ts';
import { storeFile } from '../uploads/files.ts';
import { handleUpload } from '../uploads/handler.ts';

/**
 * The picture goes into the caller's own row, as the id is `call.userId`. The form's other fields
 * are ignored.
 */
export const pictureUploads = [
  handleUpload(ProfilePictureUpload, (file, _fields, call) =>
    storeFile(call, { table: 'users', column: 'picture', id: call.userId }, file),
  ),
];

export const pictureMethods: Handler[] = [
  handle(DeleteUserProfileImage, (_request, { db, userId }) => {
    // No picture is an empty text, as the column is NOT NULL. `hasOriginal` is computed from it
    // and becomes 0 with this update.
    db.prepare(`UPDATE users SET picture = '' WHERE id = ?`).run(userId);
    return {};
  }),
];
