/** The fields of the listing wizard's first two steps. */
import type { ListingRequest } from '../../api/account.ts';
import { Profession, type ProfessionRow } from '../../api/places.ts';
import { check, checkFilled, clearProblem } from '../../core/forms.ts';
import { m_arrUTOPMsgs } from '../../core/messages/account.ts';
import { stored } from '../../core/store.ts';
import { bindKeywordBox } from '../../device/keywords/box.ts';
import { ValidateMultipleContactNos } from '../../device/numbers.ts';
import { bindTypingRules, typing } from '../../device/typingRules.ts';
import { getProfessions, offerProfessions, professionNamed } from '../../places/professions.ts';
import type { View } from '../../shell/view.ts';

/**
 * Binds the wizard's boxes for a person's name, profession, numbers, keywords, business and title,
 * and returns the functions that the wizard calls on them. The boxes themselves hold the state;
 * beside them only the loaded profession rows and the last suggested title are kept. The wizard
 * calls start once, isComplete before it leaves the profession step, suggestTitle on entering the
 * business step, and request when the review is drawn.
 */
export function businessDetails(view: View) {
  const field = (id: string) => view.find<HTMLInputElement>(`#${id}`);
  const name = field('txtUTUserName');
  const profession = field('txtUTPCategory');
  const contactNumbers = field('txtUTPContactNos');
  const isRegisteredNumber = field('chkIsRegMobNo');
  const keyword = field('txtUTProfessions');
  const business = field('txtUTClncOrCmpnyName');
  const title = field('txtUTPTtl');
  let professions: ProfessionRow[] = [];
  // The last text that suggestTitle wrote, by which it tells its own title from one that the user
  // typed.
  let suggestedTitle = '';

  bindTypingRules(view.root, {
    txtUTUserName: { ...typing.name, longest: 50, error: 'lblUTNameMandDiv' },
    txtUTPCategory: { ...typing.name, longest: 30, error: 'lblUTCategryMandDiv' },
    txtUTPContactNos: { ...typing.contactNumbers, longest: 255, error: 'lblUTCntctNoMandDiv' },
    txtUTProfessions: { longest: 75 },
    txtUTClncOrCmpnyName: { ...typing.business, longest: 75 },
    txtUTPTtl: { ...typing.title, longest: 75 },
  });
  const { picks, addTyped, requirePick } = bindKeywordBox(view, {
    input: keyword.id,
    chips: 'divUTOPMultSpecializations',
    error: 'lblUTOPSpecMandDiv',
    freeText: true,
    message: m_arrUTOPMsgs.msgSelectProfession,
    changed: () => {
      view.find('#divUTOProfessionsHtml').hidden = picks.keywords.length === 0;
    },
  });
  // The rows are passed as a function because start replaces the array later; the array itself
  // would stay the empty one.
  const professionsArrived = offerProfessions(profession, () => professions);
  isRegisteredNumber.addEventListener('change', ShowOrHideRegisteredMobileNumber);
  profession.addEventListener('input', () => {
    view.find('#divUTKeywords').hidden = profession.value.trim() === '';
  });

  // Name and number are filled in before the wait, so they don't depend on the professions. If
  // loading fails, the error goes to the caller and the list stays empty.
  async function start(): Promise<void> {
    name.value = stored.read('UName') ?? '';
    ShowOrHideRegisteredMobileNumber();
    professions = await getProfessions(view.signal);
    professionsArrived();
  }

  /** Fills the box with the registered number while that is ticked, and empties it otherwise. */
  function ShowOrHideRegisteredMobileNumber(): void {
    clearProblem(contactNumbers);
    // The last part covers both an unticked box and a missing stored number, since the value has
    // to be a string.
    contactNumbers.value = (isRegisteredNumber.checked && stored.read('REGMOB')) || '';
    contactNumbers.disabled = isRegisteredNumber.checked;
  }

  // The checks stop at the first that fails, so a typed keyword is only added once name,
  // profession and numbers have passed.
  function isComplete(): boolean {
    const numbers = contactNumbers.value;
    return (
      checkFilled(name, m_arrUTOPMsgs.msgEnterName) &&
      checkFilled(profession, m_arrUTOPMsgs.msgSlctCtgy) &&
      checkFilled(contactNumbers, m_arrUTOPMsgs.msgEntrCnctnumber) &&
      check(contactNumbers, ValidateMultipleContactNos(numbers, 'saving'), m_arrUTOPMsgs.msgEnterContactNo) &&
      hasKeywords()
    );
  }

  /** A keyword that is typed but not yet added counts too. */
  function hasKeywords(): boolean {
    // This has to come before requirePick, which would otherwise judge the picks without the typed
    // keyword.
    if (keyword.value.trim()) addTyped();
    return requirePick();
  }

  /** The title follows the profession until the user edits it. */
  function suggestTitle(): void {
    // Both are empty at first, so "Plumber" becomes the title, and a later change to "Painter"
    // replaces it. A title edited to "Master Plumber" differs from the suggestion and stays, as
    // does one that the user has emptied.
    if (title.value !== suggestedTitle) return;
    suggestedTitle = profession.value;
    title.value = suggestedTitle;
  }

  return {
    start,
    isComplete,
    suggestTitle,
    /** Whether there is anything to lose. */
    isStarted: () => Boolean(name.value || contactNumbers.value || title.value),
    // Reads the boxes at the time of the call. A profession that yields no type is sent as
    // Profession.other, while its typed name still goes along in ProfCategoryName.
    request: () =>
      ({
        UserName: name.value,
        ProfessionType: professionNamed(profession.value, professions) || Profession.other,
        ProfCategoryName: profession.value,
        ContactNo: contactNumbers.value.trim(),
        SpcltztnInfo: picks.text,
        BusnsName: business.value.trim(),
        Title: title.value,
      }) satisfies Partial<ListingRequest>,
  };
}
