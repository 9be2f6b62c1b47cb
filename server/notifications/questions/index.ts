/** Questions to professionals. */
import { account } from '../../account/index.ts';
import { places } from '../../places/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { changes } from './changes.ts';
import { lists } from './lists.ts';
import { seed } from './seed.ts';
import { tables } from './tables.ts';

/**
 * Sample askers and responders are accounts, and routing measures from their locations, so both of
 * those subsystems have to be seeded before this one.
 */
export const questions: Subsystem = {
  tables,
  seed,
  seedAfter: [account, places],
  methods: [...lists, ...changes],
};
