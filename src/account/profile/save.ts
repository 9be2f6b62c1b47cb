/*
 * Sends the finished profile to the server and, only once that succeeded, copies the changed
 * values into the user's own record.
 */
import { type ProfileSaveRequest, UpdateUserDetails21 } from '../../api/profile.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { save } from '../../core/server.ts';
import { changeOwnRecord } from '../user/record.ts';

/** Saves the profile and stores the new identity. False after a failure, which was reported. */
export async function saveProfile(profile: ProfileSaveRequest): Promise<boolean> {
  if (!(await save(UpdateUserDetails21, profile, { failText: m_arrEdtPrfleMsgs.msgFailUpd }))) return false;
  const { UserName, Email, ProfessionType, ProfCategoryName, SelfDesc } = profile;
  // The category name was sent as typed, but is stored trimmed. The mobile number isn't touched
  // here.
  changeOwnRecord({ N: UserName, E: Email, UT: ProfessionType, UCN: ProfCategoryName.trim(), SD: SelfDesc });
  ZNAlert(m_arrEdtPrfleMsgs.msgUpdSucc);
  return true;
}
