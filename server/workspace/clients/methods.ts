/*
 * Answers the calls that list, delete, save and import a professional's clients. Reads and
 * deletions filter by the caller's userId, and saving goes through add or change, whose id of 0
 * stands for a refusal. Adding and importing share the limit in mayAdd, which also demands that
 * the caller is a professional. A picture isn't part of a save: the reply carries a path reserved
 * for it, and the file comes in a later upload.
 */
import {
  AddSlctedMblCntctsAsClients,
  type ClientRow,
  DeleteProfClientInfo,
  GetProfClientInfo,
  ManageProfClientInfo,
  MOST_CLIENTS,
} from '../../../src/api/clients.ts';
import { ClientPictureUpload } from '../../../src/api/uploads.ts';
import { IsEmailValid } from '../../../src/core/text.ts';
import { isMobileNumber, isProfessional } from '../../account/users.ts';
import { insert, update } from '../../database.ts';
import { type Call, type Handler, handle, refused } from '../../method.ts';
import { reservePath } from '../../uploads/files.ts';

type Client = Record<'name' | 'mobile' | 'email' | 'notes', string>;

export const methods: Handler[] = [
  handle(GetProfClientInfo, (_request, { db, userId, pictureUrl }) => {
    // The id breaks ties between equal names, so the order stays the same from call to call.
    const rows = db
      .prepare<[number], ClientRow>(
        `SELECT id AS ID, name AS DN, mobile AS MN, email AS E, notes AS N, picture AS IM, 2 AS IC
         FROM clients WHERE professionalId = ? ORDER BY name COLLATE NOCASE, id`,
      )
      .all(userId);
    return { clients: rows.map((row) => ({ ...row, IM: pictureUrl(row.IM) })) };
  }),

  handle(DeleteProfClientInfo, ({ nAutoID }, { db, userId }) => {
    const remove = db.prepare('DELETE FROM clients WHERE id = ? AND professionalId = ?');
    // An unknown id and another professional's client both change no row, and get the same
    // refusal.
    return remove.run(nAutoID, userId).changes > 0 ? { error: '0' } : refused();
  }),

  handle(ManageProfClientInfo, ({ AutoID, ClientName, Mobile, Email, Notes, nWithImage, ImgExt }, call) => {
    const client = { name: ClientName.trim(), mobile: Mobile, email: Email.trim(), notes: Notes.trim() };
    // The email may be left empty, but one that is given has to be valid.
    if (!client.name || !isMobileNumber(Mobile) || (client.email && !IsEmailValid(client.email)))
      return refused();
    // An AutoID of 0 asks for a new client.
    const id = AutoID ? change(AutoID, client, call) : add(client, call);
    if (!id) return refused();
    if (nWithImage) {
      const picture = { table: 'clients', column: 'picture', id };
      return { picturePath: reservePath(call, ClientPictureUpload, picture, ImgExt) };
    }
    // Saving without a picture clears an earlier one. The id alone is enough here, as add or
    // change has just tied it to the caller.
    call.db.prepare(`UPDATE clients SET picture = '' WHERE id = ?`).run(id);
    return { picturePath: '' };
  }),

  /** Skips those who are clients under that name already, so that a repeated request adds nobody twice. */
  handle(AddSlctedMblCntctsAsClients, ({ ClientInfo }, call) => {
    // One bad number refuses the whole list before anything is written.
    const isValid = ClientInfo.length > 0 && ClientInfo.every(({ MN }) => isMobileNumber(MN));
    // Entries that the insert would skip count too: with room for 3 more, a list of 5 is refused
    // even if 4 of them are clients already.
    if (!isValid || !mayAdd(ClientInfo.length, call)) return refused();
    const addNew = call.db.prepare(
      `INSERT INTO clients (professionalId, name, mobile) SELECT @userId, @name, @mobile
       WHERE NOT EXISTS (SELECT 1 FROM clients WHERE professionalId = @userId AND mobile = @mobile AND name = @name)`,
    );
    // A blank name gives way to the number, so ' ' with 9100000101 is stored as '9100000101'. Each
    // insert sees the rows before it, so a pair that is repeated within the list is added once.
    for (const { DN, MN } of ClientInfo)
      addNew.run({ userId: call.userId, name: DN.trim() || MN, mobile: MN });
    return {};
  }),
];

function mayAdd(count: number, { db, userId }: Call): boolean {
  const kept = db
    .prepare('SELECT count(*) FROM clients WHERE professionalId = ?')
    .pluck()
    .get(userId) as number;
  // Reaching the limit exactly is allowed: with two places left, 2 pass and 3 don't.
  return isProfessional(db, userId) && kept + count <= MOST_CLIENTS;
}

/** Returns the client's id, or 0 when refused. */
function add(client: Client, call: Call): number {
  return mayAdd(1, call) ? insert(call.db, 'clients', { professionalId: call.userId, ...client }) : 0;
}

/** Returns the client's id, or 0 when it isn't the caller's. */
function change(id: number, client: Client, { db, userId }: Call): number {
  return update(db, 'clients', client, { id, professionalId: userId }) ? id : 0;
}
