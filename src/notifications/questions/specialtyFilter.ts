/** The box that narrows "All Questions" to one specialty. */
import type { KeywordItem } from '../../api/discovery.ts';
import { GetRFSProfTypes } from '../../api/questions.ts';
import { m_strmsgAjaxError } from '../../core/dialogs.ts';
import { clearProblem, showProblem } from '../../core/forms.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { keywordNamed, labelled } from '../../device/keywords/picks.ts';
import { isLongEnough, suggestUnder } from '../../device/suggestions.ts';
import type { View } from '../../shell/view.ts';

/** `changed` runs once another specialty is chosen, or the box is empty again. */
export function specialtyFilter(view: View, changed: () => unknown) {
  const box = view.find<HTMLInputElement>('#txtRFSPTSearch');
  const suggestions = suggestUnder(box, { label: ({ label }: KeywordItem) => label, choose });
  const nextSignal = latest(view);
  /** The suggestions for the text in the box, which may still be on their way. */
  let suggested = Promise.resolve<KeywordItem[] | null>([]);
  /** The chosen specialty's id, or 0. */
  let specialty = 0;

  function apply(id: number): void {
    // Set before `changed` runs, so that a callback reading the `specialty` getter sees the new
    // id.
    specialty = id;
    changed();
  }

  function choose({ label, SID }: KeywordItem): void {
    // Setting the value from code fires no input event, so this neither starts another lookup nor
    // resets the choice.
    box.value = label;
    box.blur();
    apply(SID);
  }

  async function GetAllRFSProfTypes(): Promise<KeywordItem[] | null> {
    const signal = nextSignal();
    // Too short a text gives an empty list, which clears the suggestions; a failed call gives
    // null, which leaves them as they are.
    if (!isLongEnough(box)) return [];
    const reply = await callServer(GetRFSProfTypes, { strName: box.value.trim() }, { signal });
    return reply && labelled(reply.keywords);
  }

  async function PrepareRFSProfTypeInfoBsdOnProfsn(): Promise<void> {
    const typed = box.value.trim();
    if (!typed) return showProblem(box, m_arrMsgs.msgEnterPrfsn);
    // Enter may come before the lookup for the last keystroke has answered, so this waits for that
    // one. If the text changed during the wait, the attempt is dropped.
    const known = await suggested;
    if (typed !== box.value.trim()) return;
    const named = keywordNamed(known ?? [], typed);
    if (named) return choose(named);
    suggestions.offer([]);
    // An empty or unmatched list means the name is unknown; null means the lookup itself failed,
    // so the user isn't told that the name is wrong.
    showProblem(box, known ? m_arrMsgs.msgRFSInvalidPrfsn : m_strmsgAjaxError);
  }

  box.addEventListener('input', async () => {
    // Only emptying the box undoes the choice. While the text is merely being edited, the former
    // specialty stays in force.
    if (!box.value && specialty) apply(0);
    // Stored before it is awaited, so that an Enter during the call waits for this lookup and not
    // an older one.
    suggested = GetAllRFSProfTypes();
    const specialties = await suggested;
    if (specialties) suggestions.offer(specialties);
  });
  box.addEventListener('keydown', ({ key, defaultPrevented }) => {
    if (key === 'Enter' && !defaultPrevented) PrepareRFSProfTypeInfoBsdOnProfsn();
  });

  return {
    // A getter, because a plain property would keep the 0 of the moment when the object was built.
    get specialty(): number {
      return specialty;
    },
    // Unlike emptying the box by hand, this doesn't run `changed`.
    clear(): void {
      box.value = '';
      specialty = 0;
    },
    clearError: () => clearProblem(box),
  };
}
