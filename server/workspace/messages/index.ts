/** Text and audio messages to clients, sent when their time has come. */
import { account } from '../../account/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { deliverDueMessages } from './delivery.ts';
import { historyMethods } from './history.ts';
import { registerSampleRecording } from './sampleRecording.ts';
import { audioUpload, schedulingMethods } from './scheduling.ts';
import { seed } from './seed.ts';

/**
 * A new message is stored without a status and so starts at 1, within the index of unsent ones.
 * SQLite uses a partial index only where the query's condition implies the index's own, so the 2
 * has to agree with the bound that oldestDue writes into its SQL.
 */
const tables = `
CREATE TABLE clientMessages (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  kind INTEGER NOT NULL,
  text TEXT NOT NULL DEFAULT '', -- of a recording, the SMS text with its link
  recording TEXT NOT NULL DEFAULT '',
  mobiles TEXT, -- those of the selected clients as a JSON array; none for all clients
  createdAt INTEGER NOT NULL,
  sendAt INTEGER NOT NULL,
  status INTEGER NOT NULL DEFAULT 1,
  sentCount INTEGER NOT NULL DEFAULT 0,
  lastMobile TEXT NOT NULL DEFAULT '', -- it is sent in the order of the numbers, and has come this far
  hidden INTEGER NOT NULL DEFAULT 0 -- deleted by its sender, but kept for its recipients
) STRICT;
CREATE INDEX clientMessagesByProfessional ON clientMessages (professionalId, sendAt);
CREATE INDEX clientMessagesUnsent ON clientMessages (sendAt) WHERE status <= 2;
`;

/**
 * The methods and the upload only store a message. The sending is left to deliverDueMessages,
 * which picks up the rows whose sendAt has passed.
 */
export const clientMessages: Subsystem = {
  tables,
  seed,
  seedAfter: [account],
  methods: [...schedulingMethods, ...historyMethods],
  uploads: [audioUpload],
  routes: registerSampleRecording,
  dueWork: [deliverDueMessages],
};
