/** The saves of where the user lives: with the name at the onboarding, and alone after a listing. */
import {
  InsertUserAddress as AddressSave,
  InsertUserNameAndAddress as NameAndAddressSave,
} from '../api/account.ts';
import { callServer } from '../core/server.ts';
import { homeAddressOf } from '../places/homeAddress.ts';
import type { Place } from '../places/places.ts';

/** Both saves answer whether the server took them; a failure on the way there isn't told here. */
export async function InsertUserAddress(place: Place): Promise<boolean> {
  const reply = await callServer(AddressSave, homeAddressOf(place), { failText: null, overlay: false });
  return reply?.[0] === '1';
}

export async function InsertUserNameAndAddress(
  name: string,
  place: Place,
  signal: AbortSignal,
): Promise<boolean> {
  const request = { ...homeAddressOf(place), Pincode: '', UName: name };
  const reply = await callServer(NameAndAddressSave, request, { failText: null, signal });
  return reply?.[0] === '1';
}
