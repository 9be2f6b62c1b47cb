/** A post's pictures. They are uploaded and deleted after the post itself was saved. */
import { DeleteQorAdImages, MAX_POST_PICTURES } from '../../../src/api/classifieds.ts';
import { unescapeText } from '../../../src/api/envelope.ts';
import { id } from '../../../src/api/fields.ts';
import { PostPictureUpload } from '../../../src/api/uploads.ts';
import { insert } from '../../database.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';
import { storeFile } from '../../uploads/files.ts';
import { handleUpload } from '../../uploads/handler.ts';
import { ownsPost } from './posts.ts';

export const pictureUploads = [
  handleUpload(PostPictureUpload, (file, { POSTID, strData }, call) => {
    const postId = id.read(POSTID);
    const replaced = replacedPicture(strData);
    if (!postId || replaced === undefined || !ownsPost(postId, call)) return undefined;
    const row = rowFor(postId, replaced, call);
    return row ? storeFile(call, { table: 'postPictures', column: 'path', id: row }, file) : undefined;
  }),
];

export const pictureMethods: Handler[] = [
  handle(DeleteQorAdImages, ({ QAId, QAImgAutoId }, call) => {
    const remove = call.db.prepare('DELETE FROM postPictures WHERE id = ? AND postId = ?');
    return ownsPost(QAId, call) && remove.run(QAImgAutoId, QAId).changes > 0 ? {} : refused();
  }),
];

/** The id of the picture that an upload replaces, 0 for none; undefined when the record can't be read. */
function replacedPicture(strData: string): number | undefined {
  try {
    return id.read(JSON.parse(unescapeText(strData)).PQAAutoID);
  } catch {
    return undefined;
  }
}

/** The row that takes the file; undefined for another post's picture, or for one too many. */
function rowFor(postId: number, replaced: number, { db }: Call): number | undefined {
  const saved = db
    .prepare<[number], number>('SELECT id FROM postPictures WHERE postId = ?')
    .pluck()
    .all(postId);
  if (replaced) return saved.includes(replaced) ? replaced : undefined;
  return saved.length < MAX_POST_PICTURES ? insert(db, 'postPictures', { postId, path: '' }) : undefined;
}
