/** Search, the profile card, the card to share and reports of wrong details. */

import type { Subsystem } from '../subsystem.ts';
import { methods } from './methods.ts';
import { searchIndexTable, searchIndexTriggers } from './searchIndex.ts';
import { sharedCard } from './sharedCard.ts';
import { tables } from './tables.ts';

export const discovery: Subsystem = {
  tables: tables + searchIndexTable,
  triggers: searchIndexTriggers,
  methods: [...methods, ...sharedCard],
};
