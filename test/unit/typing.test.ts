import { beforeEach, expect, test, vi } from 'vitest';
import { core, Env, runOn } from '../../src/core/state.ts';
import '../../src/device/index.ts';
import { bindTypingRules, type TypingRule, typing } from '../../src/device/typingRules.ts';
import { testPhone } from './phone.ts';

const toast = vi.fn();

beforeEach(() => {
  core.m_nEnv = Env.AndroidApp;
  runOn(testPhone({ toast }));
  toast.mockClear();
});

/** Enters the texts into a field one after the other, as typing or pasting does. */
function enter(rule: TypingRule, ...texts: string[]) {
  document.body.innerHTML = '<input id="field"><p id="error">Please enter your name</p>';
  const field = document.querySelector('input') as HTMLInputElement;
  bindTypingRules(document, { field: { error: 'error', ...rule } });
  for (const text of texts) {
    field.dispatchEvent(new Event('beforeinput'));
    field.value = text;
    field.dispatchEvent(new Event('input'));
  }
  return { text: field.value, error: document.getElementById('error')?.textContent };
}

const { clientName, contactNumbers, freeText, mobile, name } = typing;

test.each<[string, TypingRule, texts: string[], kept: string, error: string, toasts: string[]]>([
  ['accepted characters stay', name, ['Dr. Rao {x}'], 'Dr. Rao {x}', '', []],
  ['others go, wherever they stand', name, ['a#b c'], 'ab c', '', [name.message]],
  ['a number that is too long is never cut to another', mobile, ['98490 11203 4'], '98490112034', '', []],
  ['a mobile number goes without its country code', mobile, ['+91 98490 11203'], '9849011203', '', []],
  ['a mobile number goes without its leading 0', mobile, ['0', '09849011203'], '9849011203', '', []],
  ['a mobile number may begin like the country code', mobile, ['9198490112'], '9198490112', '', []],
  ['its country code needs no "+"', mobile, ['91984901120', '919849011203'], '9849011203', '', []],
  ['a foreign number stays whole', mobile, ['00971501234', '009715012345'], '009715012345', '', []],
  [
    'business numbers go without their country codes',
    contactNumbers,
    ['9198490112,091984901120', '9198490112,0919849011203'],
    '9198490112,9849011203',
    '',
    [],
  ],
  ['a text is cut silently', { longest: 3 }, ['abcd'], 'abc', '', []],
  ['an emoji counts as one character and is never halved', { longest: 3 }, ['ab🎉🎉'], 'ab🎉', '', []],
  ['curly quotes are straightened', clientName, ['D’Souza ‘Bob’ “X”'], `D'Souza 'Bob' "X"`, '', []],
  ['a number can grow to its full length', contactNumbers, ['9849011203,0'], '9849011203,0', '', []],
  [
    'what makes a number too long is undone',
    contactNumbers,
    ['9849011203', '98490112034'],
    '9849011203',
    contactNumbers.check.message,
    [],
  ],
  ['a message in place', contactNumbers, ['98490a'], '98490', contactNumbers.message, []],
])('%s', (_, rule, texts, kept, error, toasts) => {
  expect(enter(rule, ...texts)).toEqual({ text: kept, error });
  expect(toast.mock.calls.flat()).toEqual(toasts);
});

test('a saved text keeps its length and its characters, and other characters are still refused', () => {
  document.body.innerHTML = '<input id="field" value="Opp. “SBI”, #4">';
  const field = document.querySelector('input') as HTMLInputElement;
  bindTypingRules(document, { field: { ...name, longest: 5 } });
  field.value = 'Opp. “SBI”, #5%6';
  field.dispatchEvent(new Event('input'));
  expect(field.value).toBe('Opp. “SBI”, #5');
});

test.each<[string, TypingRule, saved: string, typed: string, kept: string]>([
  [
    'a refused key',
    freeText,
    'Fee| 500. Call 9849011203',
    'Fee ₹| 500. Call 9849011203',
    'Fee | 500. Call 9849011203',
  ],
  ['a straightened quote', name, 'D|Souza', 'D’|Souza', "D'|Souza"],
  ['a key too many', { longest: 11 }, 'Asha| Kumari', 'Ashaa| Kumari', 'Asha| Kumari'],
  ['an emoji too many', { longest: 4 }, 'ab|🎉d', 'ab🎉|🎉d', 'ab|🎉d'],
  ['a removed prefix', mobile, '|', '+91 98490| 11203', '98490|11203'],
  [
    'a deletion in a number that is too long',
    contactNumbers,
    '91|4023456789',
    '9|4023456789',
    '9|4023456789',
  ],
  ['an undone digit', contactNumbers, '98490|11203', '984901|11203', '98490|11203'],
])('the cursor stays where the user types: %s', (_, rule, saved, typed, kept) => {
  document.body.innerHTML = '<input id="field">';
  const field = document.querySelector('input') as HTMLInputElement;
  const write = (text: string) => {
    field.value = text.replace('|', '');
    field.setSelectionRange(text.indexOf('|'), text.indexOf('|'));
  };
  write(saved);
  bindTypingRules(document, { field: rule });
  field.dispatchEvent(new Event('beforeinput'));
  write(typed);
  field.dispatchEvent(new Event('input'));
  expect([field.value, field.selectionStart]).toEqual([kept.replace('|', ''), kept.indexOf('|')]);
});

test.each([
  ['ab🎉🎉|', 'ab🎉|'],
  ['ab|cd', 'a|cd'],
  ['🎉🎉|', '🎉🎉|'],
])('a limit in the markup counts an emoji as one character: "%s" becomes "%s"', (typed, kept) => {
  document.body.innerHTML = '<textarea data-longest="3"></textarea>';
  const field = document.querySelector('textarea') as HTMLTextAreaElement;
  const seen = vi.fn(() => field.value);
  field.addEventListener('input', seen);
  field.value = typed.replace('|', '');
  field.setSelectionRange(typed.indexOf('|'), typed.indexOf('|'));
  field.dispatchEvent(new Event('input', { bubbles: true }));
  expect([field.value, field.selectionStart]).toEqual([kept.replace('|', ''), kept.indexOf('|')]);
  expect(seen).toHaveReturnedWith(field.value);
});
