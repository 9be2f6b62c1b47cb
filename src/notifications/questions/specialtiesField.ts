/** The specialties that a question is put to: picked from suggestions, or from the list of a category. */
import { Profession } from '../../api/places.ts';
import { clearProblem } from '../../core/forms.ts';
import { append, html } from '../../core/markup.ts';
import { m_arrRFSMsgs } from '../../core/messages/notifications.ts';
import { bindKeywordBox } from '../../device/keywords/box.ts';
import { getProfessions } from '../../places/professions.ts';
import { openOver } from '../../shell/screens.ts';
import type { View } from '../../shell/view.ts';

export function specialtiesField(form: View) {
  const box = form.find<HTMLInputElement>('#txtRFSProfessions');
  const category = form.find<HTMLSelectElement>('#ddlRFSProfessions');
  const { picks, requirePick } = bindKeywordBox(form, {
    input: box.id,
    chips: 'divRFSMultSpecializations',
    error: 'lblRFSProfessions',
    freeText: false,
    message: m_arrRFSMsgs.msgRFSKeyWordsMand,
    changed: () => clearProblem(box),
  });

  async function LoadProfessions(): Promise<void> {
    const professions = (await getProfessions(form.signal)).filter(({ PID }) => PID !== Profession.other);
    append(category, html`${professions.map(({ PID, PN }) => html`<option value="${PID}">${PN}</option>`)}`);
  }

  async function OnChangeProfessions(): Promise<void> {
    const profession = Number(category.value);
    // Reset, so that the same category can be opened again.
    category.selectedIndex = 0;
    const picked = await openOver('MProfessionalTypes.htm', { profession });
    if (picked) picks.keywords = picked;
  }

  category.addEventListener('change', OnChangeProfessions);
  return {
    picks,
    start: LoadProfessions,
    /** A text that wasn't picked from the suggestions is dropped. */
    check(): boolean {
      box.value = '';
      return requirePick();
    },
  };
}
