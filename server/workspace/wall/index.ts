/** The wall: professionals post, and everybody reads. */
import { WallPictureUpload } from '../../../src/api/uploads.ts';
import { account } from '../../account/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { handleReservedUpload } from '../../uploads/handler.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';

/**
 * AUTOINCREMENT never gives an id twice, even after a deletion, so the methods can take descending
 * ids for newest first.
 */
const tables = `
CREATE TABLE wallPosts (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  userId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT NOT NULL,
  picture TEXT NOT NULL DEFAULT '',
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX wallPostsByUser ON wallPosts (userId);
`;

/**
 * A picture arrives after its post, under the path that ManageUserBlogInfo reserved.
 */
export const wall: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods,
  uploads: [handleReservedUpload(WallPictureUpload, 'BlogFileImagePath')],
};
