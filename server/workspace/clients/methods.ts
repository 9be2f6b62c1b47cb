import { type ClientRow, GetProfClientInfo } from '../../../src/api/clients.ts';
import { type Handler, handle, refused, table } from '../../method.ts';

export const methods: Handler[] = [
  handle(GetProfClientInfo, (_request, { db, userId, pictureUrl }) => {
    const rows = db
      .prepare<[number], ClientRow>(
        `SELECT id AS ID, name AS DN, mobile AS MN, email AS E, notes AS N, picture AS IM, 0 AS IC
         FROM clients WHERE professionalId = ? ORDER BY name COLLATE NOCASE, id`,
      )
      .all(userId);
    if (rows.length === 0) return refused('');
    return ['1', table(rows.map((row) => ({ ...row, IM: pictureUrl(row.IM) })))];
  }),
];
