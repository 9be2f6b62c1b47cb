/** Saves a listing; its owner is a professional from then on. */
import { type ListingRequest, ManageUTPUserDetails } from '../../api/account.ts';
import { ProfilePictureUpload } from '../../api/uploads.ts';
import { whileHeld } from '../../core/busy.ts';
import { OpenModalPopUp, ZNAlert } from '../../core/dialogs.ts';
import { m_arrUserToProfMsgs } from '../../core/messages/account.ts';
import { save } from '../../core/server.ts';
import { phone } from '../../core/state.ts';
import { UploadFile } from '../../device/pictures/upload.ts';
import { choosePlace, type Point, userPlaceAt } from '../../places/places.ts';
import { places } from '../../places/state.ts';
import { HOME } from '../../shell/navigation.ts';
import { showpage } from '../../shell/screens.ts';
import { changeOwnRecord, loadUser } from '../user/record.ts';

export async function saveListing(listing: ListingRequest): Promise<boolean> {
  const texts = { failText: m_arrUserToProfMsgs.msgSaveFailed };
  if (!(await save(ManageUTPUserDetails, listing, texts))) return false;
  ZNAlert(m_arrUserToProfMsgs.msgSuccSaved);
  const { UserName, ProfessionType, ProfCategoryName } = listing;
  changeOwnRecord({ N: UserName.trim(), UT: ProfessionType, UCN: ProfCategoryName.trim() });
  return true;
}

/**
 * Uploads the picture, opens the home hub even if that fails, and looks up the home address: the listed place after a
 * listing with a picture, otherwise the phone's position. If neither has one, the next address that is found will do.
 */
export async function letProfessionalIn(picture: File | undefined, listed: Point | undefined): Promise<void> {
  await whileHeld(async () => {
    if (picture) await UploadFile(ProfilePictureUpload, picture, {});
    await loadUser();
  });
  await showpage(HOME);
  if (!picture) OpenModalPopUp('SuccessModal');
  // A fixed place is not a real home address.
  if (phone.fixedPlace) return;
  places.isHomeDue = true;
  // Looked up again, since a suggested place comes without the street, which the home address must keep.
  if (picture && listed) await userPlaceAt(listed);
  else await choosePlace('position', 'background');
}
