/** Registers every folder's screens and operations. */
import '../shell/index.ts';
import '../device/index.ts';
import '../places/index.ts';
import '../account/index.ts';
import '../discovery/index.ts';
import '../reviews/index.ts';
import '../connections/index.ts';
import '../notifications/index.ts';
import '../workspace/index.ts';
import '../classifieds/index.ts';
import { lazily, type Registered, register } from '../core/operations.ts';

/**
 * The names given here have to match exports of `push.ts`, which `import()` loads as a module of
 * its own.
 */
const operations = {
  ...lazily(() => import('./push.ts'), 'cmn_OnMessageRecieved'),
};

register(operations);

/**
 * Declaration merging: the types come from the object itself, so they follow when an entry
 * changes.
 */
declare module '../core/operations.ts' {
  interface Operations extends Registered<typeof operations> {}
}
