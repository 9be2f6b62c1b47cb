/** The box in which keywords are typed or chosen from what the server suggests. */

import { GetAllCatagoryProfTypes } from '../../api/device.ts';
import type { KeywordItem } from '../../api/discovery.ts';
import { check } from '../../core/forms.ts';
import { callServer } from '../../core/server.ts';
import { latest } from '../../core/signals.ts';
import type { View } from '../../shell/view.ts';
import { isLongEnough, suggestUnder } from '../suggestions.ts';
import { KeywordPicks, keywordNamed, labelled } from './picks.ts';

/** What differs between the boxes: element ids, and how a text that isn't in the list is handled. */
export interface KeywordBox {
  input: string;
  chips: string;
  error: string;
  /** Whether a typed text that isn't among the suggestions becomes a keyword of its own. */
  freeText: boolean;
  /** Shown when there is nothing that can be added. */
  message: string;
  /** Called after each change of the picked keywords. */
  changed?(): void;
}

export interface BoundKeywordBox {
  picks: KeywordPicks;
  /** Adds the text in the box, as Enter does. False when it can't be added; the user was told why. */
  addTyped(): boolean;
  /** Whether a keyword is picked. If none is, the user is told so at the box. */
  requirePick(): boolean;
}

export function bindKeywordBox(view: View, box: KeywordBox): BoundKeywordBox {
  const input = view.find<HTMLInputElement>(`#${box.input}`);
  const error = view.find(`#${box.error}`);
  const picks = new KeywordPicks(view.find(`#${box.chips}`), box.changed);
  const nextSignal = latest(view);
  let suggested: readonly KeywordItem[] = [];
  const suggestions = suggestUnder(input, { label: ({ label }) => label, choose: add });

  function suggest(keywords: readonly KeywordItem[]): void {
    suggested = keywords;
    suggestions.offer(keywords);
  }

  function add(keyword: KeywordItem): void {
    picks.add(keyword);
    nextSignal();
    input.value = '';
    suggest([]);
  }

  function addTyped(): boolean {
    const label = input.value.trim();
    const known = keywordNamed(suggested, label);
    if (!known && !(label && box.freeText)) {
      error.textContent = box.message;
      return false;
    }
    add(known ?? { PID: 0, SID: 0, label });
    return true;
  }

  input.addEventListener('input', async () => {
    error.textContent = '';
    const signal = nextSignal();
    if (!isLongEnough(input)) return suggest([]);
    const request = { Profession: input.value.trim(), ProfessionId: 0 } as const;
    // No overlay: it would block the user while they type.
    const reply = await callServer(GetAllCatagoryProfTypes, request, { signal, overlay: false });
    if (reply) suggest(labelled(reply.keywords));
  });
  input.addEventListener('keydown', (event) => {
    if (event.key !== 'Enter' || event.defaultPrevented) return;
    event.preventDefault();
    addTyped();
  });

  return { picks, addTyped, requirePick: () => check(input, picks.keywords.length > 0, box.message) };
}
