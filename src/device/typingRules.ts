/** Keeps what is typed, pasted or filled in within what a field accepts. */
import { ZNAlert } from '../core/dialogs.ts';
import { cursorIn, rewrite, straightenQuotes } from '../core/forms.ts';
import { m_arrUTOPMsgs } from '../core/messages/account.ts';
import { accepted, keepCharacters, lengthOf } from '../core/text.ts';
import { cutAtCursor } from './longest.ts';
import { COUNTRY_CODE, ValidateMultipleContactNos } from './numbers.ts';

export interface TypingRule {
  /** One of the sets of `accepted` in `core/text.ts`. Other characters are removed. */
  accepted?: string;
  /** What else is removed silently, after the other characters. */
  without?: RegExp;
  /** Shown when characters were removed; without it they are removed silently. */
  message?: string;
  /** Characters that are removed without the message. */
  ignored?: string;
  /** Longer text is cut silently, once what isn't accepted is out. So the markup needs no `data-longest`. */
  longest?: number;
  /** An addition after which the text fails this is undone. `isToast` overrides `tellsInPlace`. */
  check?: { passes(text: string): boolean; message: string; isToast?: boolean };
  /** Id of the element with the field's error, which any change empties. */
  error?: string;
  /** Id of the element that shows the text's length and `longest`, where the field gets a red border. */
  counter?: string;
  /** Whether messages are shown in that element instead of a toast. */
  tellsInPlace?: boolean;
}

/** Rules that several screens share; each adds its length and its error element. */
export const typing = {
  /**
   * A number may have its country code or a leading 0. One that is too long stays, and is refused when it is sent: cut,
   * it could be somebody else's.
   */
  mobile: {
    accepted: `${accepted.digits}+`,
    without: new RegExp(`${COUNTRY_CODE.source}|^0(?=[6-9]\\d{9}$)`),
    ignored: ' -',
  },
  code: { accepted: accepted.digits, longest: 6 },
  name: { accepted: accepted.name, message: allowed('Name', '. ( ) & } ') },
  business: { accepted: accepted.name, message: allowed('Business Name', '. ( ) & } ') },
  clientName: { accepted: accepted.nameAndQuote, message: allowed('Business Name', '. ( ) & " } ') },
  title: { accepted: accepted.title, message: allowed('Title/Designation', '. ( ) & } - _') },
  landmark: { accepted: accepted.landmark, message: allowed('Landmark', '( ) & } , - .') },
  freeText: {
    accepted: accepted.freeText,
    message: `Only the following characters are allowed in the free text – Alpha(a-z), Numeric(0-9), Special Characters ({ ' ( ) & $ # % @ * ! ~ - _ / \\ |. ,< > ^ ? ; : = [ ] + - " } `,
  },
  contactNumbers: {
    accepted: `${accepted.digitsAndComma}+`,
    without: COUNTRY_CODE,
    ignored: ' -',
    message: m_arrUTOPMsgs.msgInvCharInCnctNo,
    check: {
      passes: (text) => ValidateMultipleContactNos(text, 'typing'),
      message: m_arrUTOPMsgs.msgEnterContactNo,
    },
    tellsInPlace: true,
  },
} satisfies Record<string, TypingRule>;

/** The message that names a field's characters. */
export function allowed(field: string, signs: string): string {
  return `Only the following characters are allowed in the ${field} – Alpha(a-z), Numeric(0-9), Special Characters { ' ${signs}`;
}

/**
 * Binds the fields of a screen, by their ids. `input` listeners added afterwards see the text with the
 * rule already applied. Fill a saved form first: what a field holds by then stays valid.
 */
export function bindTypingRules(root: ParentNode, rules: Record<string, TypingRule>): void {
  for (const [id, rule] of Object.entries(rules)) {
    const field = root.querySelector<HTMLInputElement>(`#${id}`);
    if (!field) throw new Error(`There is no field ${id}`);
    const error = rule.error ? root.querySelector(`#${rule.error}`) : null;
    bindField(field, keeping(field.value, rule), error);
    if (rule.counter) bindCounter(field, rule, root.querySelector(`#${rule.counter}`));
  }
}

/** Code that writes into the field later dispatches an `input` event, so that the counter follows. */
function bindCounter(field: HTMLInputElement, { longest }: TypingRule, counter: Element | null): void {
  const count = () => {
    const length = lengthOf(field.value);
    counter?.replaceChildren(`${length}/${longest}`);
    field.classList.toggle('full', length === longest);
  };
  count();
  field.addEventListener('input', count);
}

/** A saved text may have been entered under another screen's rule. The first key must not cut or strip it. */
function keeping(saved: string, rule: TypingRule): TypingRule {
  return {
    ...rule,
    accepted: rule.accepted && rule.accepted + saved,
    longest: rule.longest && Math.max(rule.longest, lengthOf(saved)),
  };
}

function bindField(field: HTMLInputElement, rule: TypingRule, error: Element | null): void {
  const tell = (message: string, isToast = !rule.tellsInPlace) => {
    if (error && !isToast) error.textContent = message;
    else ZNAlert(message);
  };
  const keep = (text: string, ignored = '') =>
    rule.accepted ? keepCharacters(text, rule.accepted + ignored) : text;

  let before = { text: field.value, cursor: cursorIn(field) };
  const remember = () => {
    before = { text: field.value, cursor: cursorIn(field) };
  };
  // A word that a phone's keyboard builds is undone as a whole.
  field.addEventListener('compositionstart', remember);
  field.addEventListener('beforeinput', ({ isComposing }) => isComposing || remember());
  field.addEventListener('input', () => {
    if (error) error.textContent = '';
    if (rule.accepted) straightenQuotes(field, rule.accepted);
    const typed = field.value;
    const kept = keep(typed).replace(rule.without ?? '', '');
    // Counted from the end, since `without` removes only what stands before the cursor.
    const entered = Math.max(0, kept.length - keep(typed.slice(cursorIn(field))).length);
    const { text, cursor } = cutAtCursor(kept, entered, rule.longest ?? kept.length);
    if (rule.check && text.length > before.text.length && !rule.check.passes(text)) {
      if (rewrite(field, before.text, before.cursor)) tell(rule.check.message, rule.check.isToast);
      return;
    }
    if (text !== typed && !rewrite(field, text, cursor)) return;
    if (rule.message && keep(typed, rule.ignored) !== typed) tell(rule.message);
  });
}
