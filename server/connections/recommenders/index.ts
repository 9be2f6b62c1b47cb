/** A professional's audience: the viewers, the followers, the recommenders, and messages to those. */

import { reviews } from '../../reviews/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { messages } from './messages.ts';
import { people } from './people.ts';
import { seed } from './seed.ts';

const tables = `
CREATE TABLE recommenderMessages (
  id INTEGER PRIMARY KEY AUTOINCREMENT,
  professionalId INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
  text TEXT NOT NULL,
  createdAt INTEGER NOT NULL
) STRICT;
CREATE INDEX recommenderMessagesByProfessional ON recommenderMessages (professionalId);
`;

export const recommenders: Subsystem = {
  tables,
  seed,
  // After the reviews, which are drawn from the connections as they were.
  seedAfter: [reviews],
  methods: [...people, ...messages],
};
