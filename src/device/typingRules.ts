/** Keeps what is typed, pasted or filled in within what a field accepts. */
import { ZNAlert } from '../core/dialogs.ts';
import { cursorIn, rewrite, straightenQuotes } from '../core/forms.ts';
import { m_arrUTOPMsgs } from '../core/messages/account.ts';
import { accepted, keepCharacters, lengthOf } from '../core/text.ts';
import { cutAtCursor } from './longest.ts';
import { roomForCountryCode, ValidateMultipleContactNos, withoutCountryCode } from './numbers.ts';

export interface TypingRule {
  /** One of the sets of `accepted` in `core/text.ts`. Other characters are removed. */
  accepted?: string;
  /** A prefix that is removed silently, after the other characters. */
  without?: RegExp;
  /** Shown when characters were removed; without it they are removed silently. */
  message?: string;
  /** Whether it holds phone numbers. They may be typed with their country code, which then goes silently. */
  isPhone?: boolean;
  /** Longer text is cut silently, once what isn't accepted is out. So the markup needs no `data-longest`. */
  longest?: number;
  /** A change after which the text fails this is undone. `isToast` overrides `tellsInPlace`. */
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
  /** Keyboards offer the phone's own number with its country code or a leading 0. */
  mobile: { isPhone: true, accepted: accepted.digits, without: /^0/, longest: 10 },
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
    isPhone: true,
    accepted: accepted.digitsAndComma,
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
function bindCounter(
  field: HTMLInputElement,
  { longest = Infinity }: TypingRule,
  counter: Element | null,
): void {
  const count = () => {
    const length = lengthOf(field.value);
    counter?.replaceChildren(`${length}/${longest}`);
    field.classList.toggle('full', length >= longest);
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
  const accepted = rule.isPhone ? `${rule.accepted}+` : rule.accepted;
  const keep = (text: string) => (accepted ? keepCharacters(text, accepted) : text);

  let before = { text: field.value, cursor: cursorIn(field) };
  field.addEventListener('beforeinput', () => {
    before = { text: field.value, cursor: cursorIn(field) };
  });
  field.addEventListener('input', () => {
    if (error) error.textContent = '';
    if (accepted) straightenQuotes(field, accepted);
    const typed = field.value;
    const characters = keep(typed);
    const rest = characters.replace(rule.without ?? '', '');
    const kept = rule.isPhone ? withoutCountryCode(rest) : rest;
    const room = rule.isPhone ? roomForCountryCode(kept) : 0;
    // Counted from the end, since `without` removes only what stands before the cursor.
    const entered = Math.max(0, kept.length - keep(typed.slice(cursorIn(field))).length);
    const { text, cursor } = cutAtCursor(kept, entered, (rule.longest ?? kept.length) + room);
    if (rule.check && !rule.check.passes(text)) {
      if (rewrite(field, before.text, before.cursor)) tell(rule.check.message, rule.check.isToast);
      return;
    }
    if (text !== typed && !rewrite(field, text, cursor)) return;
    if (characters !== typed && rule.message) tell(rule.message);
  });
}
