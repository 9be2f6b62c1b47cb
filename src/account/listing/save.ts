/** Saves a listing; its owner is a professional from then on. */
import { type ListingRequest, ManageUTPUserDetails } from '../../api/account.ts';
import { ProfilePictureUpload } from '../../api/uploads.ts';
import { OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { m_arrUserToProfMsgs } from '../../core/messages/account.ts';
import { noErrorIn, save } from '../../core/server.ts';
import { core, phone } from '../../core/state.ts';
import { keepProfession } from '../../core/user.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import { choosePlace, type Place } from '../../places/places.ts';
import { HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import type { View } from '../../shell/view.ts';
import { InsertUserAddress } from '../addressSaves.ts';
import { account } from '../state.ts';
import { changeOwnRecord, loadUserOnce } from '../user/record.ts';

export async function saveListing(listing: ListingRequest): Promise<boolean> {
  const reply = await save(ManageUTPUserDetails, listing, {
    isSaved: noErrorIn(1),
    failText: m_arrUserToProfMsgs.msgSaveFailed,
  });
  if (!reply) return false;
  ZNAlert(m_arrUserToProfMsgs.msgSuccSaved);
  const { UserName, ProfessionType, ProfCategoryName } = listing;
  changeOwnRecord({ N: UserName.trim(), UT: ProfessionType, UCN: ProfCategoryName.trim() });
  return true;
}

/**
 * Uploads the picture, opens the home hub even if that fails, and saves the home address: the listed place after a
 * listing with a picture, otherwise the phone's position.
 */
export async function letProfessionalIn(
  view: View,
  picture: File | undefined,
  listed: Place | undefined,
): Promise<void> {
  keepProfession(1);
  if (picture) await UploadFile(ProfilePictureUpload, picture, {}, { signal: view.signal });
  await loadUserAnew();
  // Another screen may have opened: the intro after the session's end, or the onboarding for what is missing.
  if (view.signal.aborted || core.m_nLoginTrkId === 0) return;
  await showpage(HOME);
  if (!picture) OpenModalPopUp('SuccessModal');
  // A fixed place is not a real home address.
  if (phone.fixedPlace) return;
  const home = picture ? listed : await choosePlace('position', 'background');
  if (home) await InsertUserAddress(home);
}

export function loadUserAnew(signal?: AbortSignal): Promise<boolean> {
  account.m_isGetUserDetailsCalled = 0;
  return loadUserOnce(signal);
}
