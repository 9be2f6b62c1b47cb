/** Saves the user's home address: with the name at the onboarding, and alone after a listing. */
import {
  InsertUserAddress as AddressSave,
  InsertUserNameAndAddress as NameAndAddressSave,
} from '../api/account.ts';
import { m_arrUserToProfMsgs } from '../core/messages/account.ts';
import { callServer, save } from '../core/server.ts';
import { homeAddressOf } from '../places/home/address.ts';
import type { Place } from '../places/places.ts';
import { places } from '../places/state.ts';
import { changeOwnRecord } from './user/record.ts';

/** Runs in the background. The user didn't ask for it, so a failure isn't reported. */
export async function InsertUserAddress(place: Place): Promise<void> {
  const reply = await callServer(AddressSave, homeAddressOf(place), { failText: null, overlay: false });
  if (reply?.status === '1') changeOwnRecord({ ISL: 1 });
}

export async function InsertUserNameAndAddress(name: string, place: Place): Promise<boolean> {
  const request = { ...homeAddressOf(place), Pincode: '', UName: name };
  if (!(await save(NameAndAddressSave, request, { failText: m_arrUserToProfMsgs.msgSaveFailed })))
    return false;
  places.isHomeDue = false;
  changeOwnRecord({ N: name.trim(), ISL: 1 });
  return true;
}
