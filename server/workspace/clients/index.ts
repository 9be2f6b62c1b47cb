/** A professional's clients. */
import { ClientPictureUpload } from '../../../src/api/uploads.ts';
import { account } from '../../account/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { handleReservedUpload } from '../../uploads/handler.ts';
import { methods } from './methods.ts';
import { seed } from './seed.ts';

/**
 * Rows go when their professional's account goes. The index also suits the delivery of messages,
 * which walks one professional's numbers in ascending order from the last one reached.
 */
const tables = `
-- A client need not be a user, and members of a family may share a number.
CREATE TABLE clients (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  name TEXT NOT NULL,
  mobile TEXT NOT NULL,
  email TEXT NOT NULL DEFAULT '',
  notes TEXT NOT NULL DEFAULT '',
  picture TEXT NOT NULL DEFAULT ''
) STRICT;
CREATE INDEX clientsByProfessional ON clients (professionalId, mobile);
`;

/**
 * The seed looks up the sample professionals' ids, so the accounts have to be there first.
 */
export const clients: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods,
  uploads: [handleReservedUpload(ClientPictureUpload, 'ClientFileImagePath')],
};
