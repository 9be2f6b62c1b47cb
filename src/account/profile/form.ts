/** The fields of Edit Profile: filled from the record, checked, and read into the save's request. */

import type { BusinessLocationRow } from '../../api/account.ts';
import { Profession } from '../../api/places.ts';
import type { ProfileSaveRequest } from '../../api/profile.ts';
import { check, checkFilled, fillFields, trackChanges } from '../../core/forms.ts';
import { m_arrEdtPrfleMsgs } from '../../core/messages/account.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { phone } from '../../core/state.ts';
import { stored } from '../../core/store.ts';
import { accepted, IsEmailValid } from '../../core/text.ts';
import { bindKeywordBox } from '../../device/keywords/box.ts';
import { allowed, bindTypingRules, type TypingRule, typing } from '../../device/typingRules.ts';
import { coordinatesText, placeSummary } from '../../places/geocoding/address.ts';
import {
  type BusinessPlace,
  bindPlaceField,
  checkContactNumbers,
  contactNumbersRule,
  hasPoint,
  readPlace,
} from '../../places/locations/fields.ts';
import { offerProfessions, professionNamed } from '../../places/professions.ts';
import type { View } from '../../shell/view.ts';
import type { FetchedRecord } from '../user/record.ts';

/**
 * Carries the fetched record into the Edit Profile fields and turns the edited fields back into
 * one save request. The category text decides the rest: while it is filled, the user counts as a
 * professional, the extra sections show, the business checks run and the coordinates are sent.
 * Keywords and place are kept by their own helpers, so the change tracking and the request read
 * them from there. Run the completeness check before building the request, because it may still
 * add a keyword that the request then includes.
 */
const RULES: Record<string, TypingRule> = {
  txtUserName: { ...typing.name, longest: 30, error: 'lblEPNameMandDiv' },
  txtCategory: { ...typing.name, longest: 50 },
  txtEBusinessName: { ...typing.business, message: allowed('business name', '. ( ) & } '), longest: 255 },
  txtETitle: { ...typing.title, longest: 75 },
  txtEmail: { longest: 255, error: 'lblEPValidMandDiv' },
  txtEContactNos: { ...contactNumbersRule, error: 'lblEPCNosMandDiv' },
  txtEAddress: { longest: 1000 },
  txtELandmark: { accepted: accepted.place, message: allowed('Name', '( ) & } '), longest: 100 },
  txtProfessions: { longest: 75 },
  txtAboutMySelf: { longest: 4000 },
};

/**
 * Turns the way in which the place was chosen into the number sent with the request. While no way
 * is set, the request sends 0.
 */
const CURRENT_LOCATION_FLAG = { map: 1, position: 2 } as const;

/**
 * Derived from the returned object, so adding or renaming a member there changes this type for its
 * users as well.
 */
export type ProfileForm = ReturnType<typeof PopulateUserDetails>;

export function PopulateUserDetails(view: View, record: FetchedRecord) {
  const field = (id: string) => view.find<HTMLInputElement>(`#${id}`);
  const text = (id: string) => field(id).value.trim();
  const { user, profession, professions, address } = record;
  // Fixed when the form opens. Comparing it with the current category text later shows whether a
  // profession was given up.
  const wasProfessional = user.UT > 0;
  // The user's own profession name comes before the one looked up. For a UT of 0 the chain ends in
  // '', so the category starts empty and the business sections start hidden.
  const savedName = (wasProfessional && (user.UCN || profession)) || '';
  // A plain user's main location is their home, which must not become a public address.
  const business: Partial<BusinessLocationRow> = (wasProfessional && address) || {};

  fillFields(view.root, {
    txtUserName: user.N,
    txtCategory: savedName,
    txtEMobileNo: user.M,
    txtEmail: user.E,
    txtAboutMySelf: user.SD,
    txtEBusinessName: business.ULCN,
    txtETitle: business.ULT,
    txtEContactNos: business.ULCON,
    txtEAddress: business.ULA,
    txtELandmark: business.ULL,
  });
  bindTypingRules(view.root, RULES);
  offerProfessions(field('txtCategory'), () => professions);
  const keywords = bindKeywordBox(view, {
    input: 'txtProfessions',
    chips: 'divMultSpecializations',
    error: 'lblEPPTMandDiv',
    freeText: true,
    message: m_arrMsgs.msgEnterEPPrfsn,
  });
  // Must come before the change tracking below is set up, since its callback reads the keyword
  // text.
  keywords.picks.keywords = record.keywords;
  const where = bindPlaceField(view, {
    asker: 'editProfile',
    saved: placeOf(business),
    street: view.find('#txtEAddress'),
    button: view.find('#spnSlctLctn'),
    draw: (place) => drawPlace(view, place),
  });
  // Keywords and place are held by their helpers, so a callback passes their current state on to
  // the tracking.
  const changes = trackChanges(view.find('#divEdtPrfleId'), () => [keywords.picks.text, where.place]);
  field('txtCategory').addEventListener('input', showProfessionSections);
  // The listener is attached after the fields were filled, so the first state of the sections has
  // to be set directly.
  showProfessionSections();

  function isProfessional(): boolean {
    return text('txtCategory') !== '';
  }

  function showProfessionSections(): void {
    for (const section of view.findAll('.moreInfo')) section.hidden = !isProfessional();
  }

  // The checks are joined with &&, so the first failure ends the run and later ones aren't
  // reached. The name is required. The email is optional: empty passes, while any other text has
  // to satisfy IsEmailValid.
  function ValidateUserDetails(): boolean {
    const email = text('txtEmail');
    return (
      checkFilled(field('txtUserName'), m_arrEdtPrfleMsgs.msgEntrName) &&
      check(field('txtEmail'), email === '' || IsEmailValid(email), m_arrEdtPrfleMsgs.msgJSAlertValidEmail)
    );
  }

  /** A keyword that is typed but not yet added counts too. */
  function isBusinessComplete(): boolean {
    // Has to run before requirePick() below, or a lone typed keyword would be counted as missing.
    if (text('txtProfessions')) keywords.addTyped();
    return (
      checkContactNumbers(field('txtEContactNos')) &&
      where.require(hasPoint(where.place)) &&
      keywords.requirePick()
    );
  }

  // An empty category gives 0. Suppose the saved name is "Potter" with UT 7 and the list lacks it:
  // leaving it untouched keeps 7, while typing an unlisted "Glazier" gives Profession.other.
  function professionId(): number {
    const name = text('txtCategory');
    if (!name) return 0;
    // A listed name always gives its own profession: the saved one may come from a time when the list didn't load.
    return professionNamed(name, professions) || (name === savedName ? user.UT : Profession.other);
  }

  /** Giving up the profession sends the business's area, city and state as they are, but no coordinates. */
  function placeFields() {
    // A user who neither had nor has a profession sends a blank place. Without this, the phone's
    // fixed place, which placeOf() fills in for an empty business, would go out with a plain
    // user's profile.
    const held = wasProfessional || isProfessional() ? where.place : readPlace({});
    // Decided by the category as it is now, not as it was saved. The pincode is dropped together
    // with the coordinates.
    const { latitude, longitude, pincode } = isProfessional() ? held : readPlace({});
    return {
      Area: held.area,
      City: held.city,
      State: held.state,
      StateCityArea: placeSummary(held),
      ELatitude: String(latitude || ''),
      ELongitude: String(longitude || ''),
      Pincode: pincode,
    };
  }

  // Reads the fields at the moment of the call. The mobile number comes from the store, not from
  // the field on screen, and line breaks in the address become spaces. UpdateFlag and LAutoID
  // follow the record's address even for a plain user, whose address was kept out of the form:
  // with one they are 1 and its ULI, without one both are 0.
  function request(): ProfileSaveRequest {
    return {
      UserName: text('txtUserName'),
      ProfessionType: professionId(),
      ProfCategoryName: field('txtCategory').value,
      BusnsName: text('txtEBusinessName'),
      Title: text('txtETitle'),
      Mobile: stored.read('REGMOB') ?? '',
      Email: text('txtEmail'),
      ContactNo: text('txtEContactNos'),
      Address: text('txtEAddress').replaceAll('\n', ' '),
      LandMark: text('txtELandmark'),
      SelfDesc: text('txtAboutMySelf'),
      ...placeFields(),
      CurrLctnFlag: where.way ? CURRENT_LOCATION_FLAG[where.way] : 0,
      UpdateFlag: address ? 1 : 0,
      LAutoID: address?.ULI ?? 0,
      ProfessionInfo: '',
      SpcltztnInfo: keywords.picks.text,
    };
  }

  return {
    wasProfessional,
    where,
    changes,
    request,
    /** If not, the user was told why. */
    isComplete: () => ValidateUserDetails() && (!isProfessional() || isBusinessComplete()),
    // Compares the state at opening with the current text, so typing a category again turns it
    // back to false.
    endsProfession: () => wasProfessional && !isProfessional(),
  };
}

/** Where the phone's place is fixed, none can be chosen, so a business without one gets that. */
function placeOf({ ULAR, ULC, ULS, ULP, ULLA, ULLO }: Partial<BusinessLocationRow>): BusinessPlace {
  const place = readPlace({
    area: ULAR,
    city: ULC,
    state: ULS,
    pincode: ULP,
    latitude: ULLA,
    longitude: ULLO,
  });
  // Both parts must be missing. A business with a city but no coordinates is still known, and
  // keeps its own place instead of getting the phone's.
  const isUnknown = !hasPoint(place) && !placeSummary(place);
  return isUnknown && phone.fixedPlace ? readPlace(phone.fixedPlace) : place;
}

function drawPlace(view: View, place: BusinessPlace): void {
  const mapLink = view.find<HTMLButtonElement>('#divLblLatLong');
  const chooser = view.find<HTMLButtonElement>('#spnSlctLctn');
  mapLink.textContent = coordinatesText(place.latitude, place.longitude);
  chooser.textContent = hasPoint(place) ? 'Change Location' : 'Select Location';
  // A fixed place can't be changed by the user, so both ways to the chooser are switched off on
  // each redraw.
  for (const button of [mapLink, chooser]) button.disabled = phone.fixedPlace !== undefined;
  view.find('#divEPMapLink').hidden = !hasPoint(place);
  view.find('#spnEPStateCityArea').textContent = placeSummary(place);
}
