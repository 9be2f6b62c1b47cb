/** The box that narrows "All Questions" to one specialty. */
import type { KeywordItem } from '../../api/discovery.ts';
import { GetRFSProfTypes } from '../../api/questions.ts';
import { clearProblem, showProblem } from '../../core/forms.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { callServer, rowsIn } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import { numberOf } from '../../core/values.ts';
import { keywordNamed, labelled } from '../../device/keywords/picks.ts';
import { suggestUnder } from '../../device/suggestions.ts';
import type { View } from '../../shell/view.ts';

const FEWEST_CHARACTERS = 3;

/** `apply` gets the chosen specialty's id, or 0 once the box is empty again. */
export function specialtyFilter(view: View, apply: (specialty: number) => unknown) {
  const box = view.find<HTMLInputElement>('#txtRFSPTSearch');
  const suggestions = suggestUnder(box, { label: ({ label }: KeywordItem) => label, choose });
  const nextSignal = latest(view);
  /** The suggestions for the text in the box, which may still be on their way. */
  let suggested = Promise.resolve<KeywordItem[] | undefined>([]);
  let isFiltered = false;

  function choose({ label, SID }: KeywordItem): void {
    box.value = label;
    box.blur();
    isFiltered = true;
    apply(numberOf(SID));
  }

  /** Undefined when the request failed or was replaced. */
  async function GetAllRFSProfTypes(): Promise<KeywordItem[] | undefined> {
    const signal = nextSignal();
    if (box.value.length < FEWEST_CHARACTERS) return [];
    const reply = await callServer(GetRFSProfTypes, { strName: box.value.trim() }, { signal });
    return reply ? labelled(rowsIn(reply[1])) : undefined;
  }

  async function PrepareRFSProfTypeInfoBsdOnProfsn(): Promise<void> {
    const typed = box.value.trim();
    if (!typed) return showProblem(box, m_arrMsgs.msgEnterPrfsn);
    const known = await suggested;
    if (!known || typed !== box.value.trim()) return;
    const specialty = keywordNamed(known, typed);
    if (specialty) return choose(specialty);
    suggestions.offer([]);
    showProblem(box, m_arrMsgs.msgRFSInvalidPrfsn);
  }

  box.addEventListener('input', async () => {
    if (!box.value && isFiltered) apply(0);
    suggested = GetAllRFSProfTypes();
    const specialties = await suggested;
    if (specialties) suggestions.offer(specialties);
  });
  box.addEventListener('keydown', ({ key, defaultPrevented }) => {
    if (key === 'Enter' && !defaultPrevented) PrepareRFSProfTypeInfoBsdOnProfsn();
  });

  return {
    clear(): void {
      box.value = '';
      isFiltered = false;
    },
    clearError: () => clearProblem(box),
  };
}
