/** The list of professions, and the profession of the user who is signed in. */
import {
  GetAllProfessions_21,
  type ProfessionRow,
  GetUserProfessionType as userProfessionType,
} from '../api/places.ts';
import { ZNAlert } from '../core/dialogs.ts';
import { type CallOptions, callServer } from '../core/server.ts';
import { comparable } from '../core/text.ts';
import { storeFacts } from '../core/user.ts';
import { suggestFrom } from '../device/suggestions.ts';

/** Stores the user's profession type. A failed call, which gives false, keeps the stored value. */
export async function GetUserProfessionType(options?: CallOptions): Promise<boolean> {
  const reply = await callServer(userProfessionType, {}, options);
  if (reply) storeFacts({ UT: reply.status === '1' ? reply.profession : 0 });
  return reply !== null;
}

/** Loads without the busy overlay, since the list is needed only once the user types. */
export async function getProfessions(signal?: AbortSignal): Promise<ProfessionRow[]> {
  const reply = await callServer(GetAllProfessions_21, { Mode: 1 }, { signal, overlay: false });
  if (reply && reply.status !== '1') ZNAlert('No profession exist');
  return reply?.professions.filter(({ PN }) => PN) ?? [];
}

/** Offers the professions under a box, from the first typed character on. Returns what to call when they arrive. */
export function offerProfessions(box: HTMLInputElement, professions: () => ProfessionRow[]): () => void {
  return suggestFrom(box, professions, ({ PN }) => PN);
}

/** The id of the profession with this name; 0 when there is none. */
export function professionNamed(typed: string, professions: ProfessionRow[]): number {
  const name = comparable(typed);
  return professions.find(({ PN }) => comparable(PN) === name)?.PID ?? 0;
}
