/** Registration. */
export const m_arrRegstrnMsgs = {
  msgCheckBoxValidn: 'Please accept the "Terms and Conditions"',
  msgNameValidn: 'Please enter your Name',
  IndianMobNo: 'Please enter a valid 10 digit Indian mobile number',
  msgActivateFail: 'Failed to activate user',
  msgSuccCreatedProfile: 'Successfully activated your account.',
  msgFailSave: 'Failed to save user information',
  msgSpecialization: 'Please select at least one specialization',
  msgEntrCity: 'Please enter the city',
  msgSameMobileNo: 'Registering and referring mobile numbers cannot be same',
} as const;

/** One-time passwords. */
export const m_arrOTPMsgs = {
  msgAlrtEnterMobileOTP: 'Please enter a valid verification code',
  msgResendSuccess: 'Verification code resent successfully.',
  msgResendFail: 'Failed to resend the Verification Code.',
} as const;

/** Editing the profile. */
export const m_arrEdtPrfleMsgs = {
  msgAlrtEnterMobileOTP: 'Please enter a valid mobile number verification code',
  msgOtpConfmn: 'Please enter the confirmation code sent to your mobile',
  msgCheckBoxValidn: 'Please check the terms and conditions',
  msgEntrName: 'Please enter your Name',
  IndianMobNo: 'Please enter a valid 10 digit Indian mobile number',
  msgJSAlertValidEmail: 'Please enter a valid email address',
  msgJSAlertEmail: 'Please enter your email address',
  msgInValidOTP: 'Please enter a valid verification code.',
  msgActivateFail: 'Failed to activate the user.',
  msgSuccCreatedProfile: 'Successfully activated your account.',
  msgMobileOTPExpiry:
    'Entered verification code has expired. A new verification code has been sent to your registered mobile number.',
  msgResendSuccess: 'Verification code resent successfully.',
  msgResendFail: 'Failed to resend the Verification Code.',
  msgFailUpd: 'Failed to update your profile',
  msgUpdSucc: 'Successfully updated your profile',
  msgMbleAlrdyExsts: 'Mobile number already exists',
  SlctPrfsn: 'Please select a profession',
  msgSpecialization: 'Please select atleast one Professional Type',
  msgEntrCity: 'Please enter the city',
  EntrCnctNo: 'Please enter a phone number at which clients can contact you',
  msgCnfrmLctnDlte: 'Are you sure that you want to delete the business address?',
  EntrLctn: 'Please add a business address to save your profile',
  msgDeleteSingleRecord:
    'You must have at least one business address on your profile. Please create a new one before deleting this one.',
  msgAlrtEntrProfTypeOrBusns:
    'You have a business address listed against your profile. Please add your profession or delete the business address.',
  msgAlrtEntrProfType: 'Please select alteast one profession specialization.',
  msgAlrtEntrBusnsAddress: 'Please enter a business address.',
  msgCnfrmPrfleImgDlte: 'Do you want to delete your profile picture?',
  msgSuccDltePrfleImage: 'Successfully deleted your profile picture',
  msgFldDltePrfleImg: 'Failed to delete your profile picture. Please try again.',
  msgCnfmMsg: 'You have made changes to your profile. Click Yes to confirm, No to cancel',
  msgCnfmProftoUserMsg:
    'You have deleted your profession.\nThis action deletes your professional profile completely.\nClick Yes to confirm, No to cancel.',
  msgEnterMobNo: 'Please enter the mobile number which you wants to change.',
  msgPrevSameMobNoMsg:
    'New mobile number and existing mobile number are same. Please enter a different mobile number.',
  msgSuccChngMobNoMsg: 'Successfully changed your mobile number',
} as const;

/** Business locations and their pictures; classified pictures use these texts too. */
export const m_arrLocationsMsgs = {
  msgFailUpd: 'Failed to update the location',
  msgSaveSucc: 'Successfully saved the location',
  msgUpdSucc: 'Successfully updated the location',
  msgDlteSucc: 'Successfully deleted the location',
  msgSuccDlteLctnImage: 'Successfully deleted the selected picture',
  msgSuccSavedLctnImage: 'Successfully saved the selected picture',
  msgEntrCity: 'Please enter the city',
  msgEntrState: 'Please enter the state',
  msgCnfrmLctnDlte: 'Are you sure you want to delete the user location?',
  msgCnfrmLctnImgDlte: 'Do you want to delete this picture?',
  msgFldLctnImg: 'Failed to save location picture',
  msgFldDlteLctnImg: 'Failed to delete the selected picture. Please try again.',
  msgMaxImgLmtexcd: 'Your Max limit of adding pictures is exceeded.',
  msgEntrArea: 'Please enter the area',
  msgEntrcompany: 'Please enter the name of your business/profession',
  msgEntrnumber: 'Please enter the contact number for this location',
  msgEntrlandmark: 'Please provide a landmark near the location',
  msgEntrLocTitle: 'Please enter the title/designation',
  msgUploadLctnPctre:
    'You can upload pictures of your business here \n (each picture should be 4 MB or less; maximum number of pictures -  ',
  msgSaveNotAllowed:
    'The "Save" operation is not allowed in offline mode. Please connect to the internet and try again.',
} as const;

/** Becoming a professional. */
export const m_arrUserToProfMsgs = {
  msgSlctPrfsn: 'Please enter/select the category of professionals whom you are asking the question.',
  msgAddProfsn: 'Please add your profession/speciality and click next',
  msgValidIndianMobileNo: 'Please enter a valid Indian mobile/landline number',
  msgSuccSaved: 'Successfully saved your details',
  msgSaveFailed: 'Failed to save your details',
  msgTitleUPLocation: 'Select Business Location',
  msgTitleUPBusiness: 'Profession/Business Details',
  msgTitleUPProfession: 'Select Profession',
  msgCnfUPCancel: 'Are you sure that you want to discard the changes?',
  msgEntrcompany: 'Please enter the name of your profession/business',
  msgEntrnumber: 'Please enter the contact number for this location',
} as const;

/** Listing a business in four steps. */
export const m_arrUTOPMsgs = {
  msgEnterName: 'Please enter your name',
  msgEnterTitle: 'Please enter the title/designation',
  msgEnterContactNo: 'Please enter a valid Indian mobile/landline number',
  msgSelectProfession: 'Please select atleast one keyword using which users can find you',
  msgInvCharInCnctNo:
    'Only the following characters are allowed in the contact number: Numeric (0-9), Special Character (,) ',
  msgEntrCnctnumber: 'Please enter your contact number',
  msgStep1of4: 'Step 1 of 4: Name & Profession',
  msgStep2of4: 'Step 2 of 4: Company/Business Details',
  msgStep3of4: 'Step 3 of 4: Business Location',
  msgStep4of4: 'Step 4 of 4: Listing Review',
  msgChooseLctn: 'Please choose a location',
  FreePrfsnlLstng: 'Select User Type',
  msgSlctCtgy: 'Please enter your Profession',
} as const;

/** Name and home location of a new user. */
export const m_arrUVPMsgs = {
  msgEnterName: 'Please enter your name',
  msgUVStep1of2: 'Step 1 of 2',
  msgUVStep2of2: 'Step 2 of 2',
  msgLocationText: 'Location Selection is mandatory to get the better results in Kovira',
  msgCnfmBckToHome: 'Please confirm that you want to go back home screen.',
  msgNameLabel: 'Your Name is required',
  msgCnfUVExitApp: 'Are you sure that you want to exit from the app?',
} as const;
