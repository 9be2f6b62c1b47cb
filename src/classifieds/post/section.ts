/** What the sections of a form share. A section adds its fields to the form and returns how it takes part in the save. */
import type { ClassifiedPostRow, ManagePostAQuestionMessage } from '../../api/classifieds.ts';
import type { RequestOf } from '../../api/method.ts';
import { append, html, type Markup } from '../../core/markup.ts';
import { bindTypingRules, type TypingRule } from '../../device/typingRules.ts';
import type { Behaviour, View } from '../../shell/view.ts';
import type { CategoryDefinition } from '../categories.ts';

export type ClassifiedPostRecord = RequestOf<typeof ManagePostAQuestionMessage>;

export interface Form {
  readonly view: View;
  readonly category: CategoryDefinition;
  /** The post that is being edited. */
  readonly post?: ClassifiedPostRow;
  /** For changes that fire no `input` event. */
  markChanged(): void;
}

export interface Section {
  /** Loads what it needs from the server. It never overwrites the user's input. */
  start?(): unknown;
  taps?: Behaviour['taps'];
  /** Runs first when "Post" is tapped. False ends the save; the user has been told why. */
  prepare?(): Promise<boolean>;
  /** Shows its first problem, if it has one. */
  isValid?(): boolean;
  /** Its check runs after those of the other sections, wherever it stands. */
  checkedLast?: boolean;
  /** Writes its fields into the record that is sent. */
  fill(record: ClassifiedPostRecord): void;
  /** Sends what needs the saved post's id. Returns whether the success text is to be shown. */
  afterSave?(postId: string): Promise<boolean>;
}

/** Adds a card with these fields to the end of the form. */
export function addCard({ view }: Form, fields: Markup): void {
  append(view.find('.post-form'), html`<div class="card fields">${fields}</div>`);
}

export const errorLine = (id: string) => html`<p id="${id}" class="error" role="alert"></p>`;

/** A one-line text box. */
export interface Box extends TypingRule {
  id: string;
  label: string;
  longest: number;
  hint?: string;
  required?: boolean;
  keypad?: 'tel' | 'email';
  /** Stands before the text, as a currency sign does. */
  sign?: string;
}

export function boxMarkup({ id, label, hint, required, keypad, sign, error }: Box): Markup {
  return html`<div class="field">
    <label for="${id}" class="${required && 'required'}">${label}</label>
    <div ${sign && html`data-sign="${sign}"`}>
      <input id="${id}" type="text" inputmode="${keypad ?? 'text'}" autocomplete="off" placeholder="${hint}"
        ${required && html`required`} ${error && html`aria-describedby="${error}"`}>
    </div>
    ${error && errorLine(error)}
  </div>`;
}

/** Binds a box that was added, and fills it with the edited post's value. */
export function bindBox({ view }: Form, box: Box, saved = ''): HTMLInputElement {
  const field = view.find<HTMLInputElement>(`#${box.id}`);
  field.value = saved;
  bindTypingRules(view.root, { [box.id]: box });
  return field;
}
