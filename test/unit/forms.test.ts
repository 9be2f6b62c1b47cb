import { beforeEach, expect, test } from 'vitest';
import { check, trackChanges } from '../../src/core/forms.ts';
import { core, Env, phone, runOn } from '../../src/core/state.ts';
import { field } from './hostPage.ts';
import { testPhone } from './phone.ts';

beforeEach(() => {
  runOn(testPhone());
  core.m_nEnv = Env.AndroidApp;
  document.body.innerHTML = `<input id="name" aria-describedby="hint problem"><p id="hint">Hint</p>
    <p id="problem" class="error"></p><textarea id="notes"></textarea><input id="agreed" type="checkbox">`;
});

test('a problem is shown at its field, which gets the focus, until the field changes', () => {
  const state = () => [field('problem').textContent, field('name').getAttribute('aria-invalid')];
  expect(check(field('name'), false, 'Enter a name')).toBe(false);
  expect(state()).toEqual(['Enter a name', 'true']);
  expect(document.activeElement).toBe(field('name'));
  field('name').dispatchEvent(new Event('input'));
  expect(state()).toEqual(['', null]);
  expect(field('hint').textContent).toBe('Hint');
});

test('a field without an error element gets a toast', () => {
  check(field('notes'), false, 'Enter a note');
  expect(phone.toast).toHaveBeenCalledExactlyOnceWith('Enter a note');
});

test('a form has changed while it differs from what was saved', () => {
  const keywords: string[] = [];
  const { hasChanged, markSaved } = trackChanges(document.body, () => keywords);
  field('name').value = 'typed';
  field('name').value = '';
  expect(hasChanged()).toBe(false);
  for (const change of [
    () => Object.assign(field('notes'), { value: 'x' }),
    () => field('agreed').click(),
    () => keywords.push('Tutor'),
  ]) {
    change();
    expect(hasChanged()).toBe(true);
    markSaved();
    expect(hasChanged()).toBe(false);
  }
});
