/** Which saves the app marks as further attempts of the same one. */
import { beforeEach, expect, test, vi } from 'vitest';
import { text } from '../../src/api/fields.ts';
import { method } from '../../src/api/method.ts';
import { ScheduledAudioNotification } from '../../src/api/uploads.ts';
import { isConfirmed } from '../../src/core/dialogs.ts';
import { save } from '../../src/core/server.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { UploadFile } from '../../src/device/pictures/upload.ts';
import type { Device } from '../../src/platform/phone.ts';
import { Panes } from '../../src/shell/panes.ts';
import { openOver, registerScreens, showpage, top } from '../../src/shell/screens.ts';
import type { View } from '../../src/shell/view.ts';
import { type Answer, fakeServer, networkError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

type Save = () => Promise<unknown>;

const server = fakeServer();
const SaveNote = method('SaveNote', { Note: text(50) }).returns();
const SaveColour = method('SaveColour', {}).returns();
const audio = { ...ScheduledAudioNotification, fields: ['strSendDate'] } as const;

const emptyScreen = { markup: '<section data-pane="one"></section><section data-pane="two"></section>' };
for (const page of ['MUTOP.htm', 'MFreeTextHistory.htm']) {
  registerScreens({ [page]: async () => ({ ...emptyScreen, open: () => ({}) }) });
}

beforeEach(async () => {
  runOn(testPhone({ device: { confirm: async () => 1 } as unknown as Device }));
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 7, m_strUserId: '12' });
  showHostPage();
  await showpage('MLaunch.htm');
  await showpage('MUTOP.htm');
});

const openScreen = () => showpage('MLaunch.htm');

/** Opens an overlay and closes it. */
async function lookAtHistory(): Promise<void> {
  const closed = openOver('MFreeTextHistory.htm');
  await vi.waitUntil(() => top()?.route.page === 'MFreeTextHistory.htm', 15_000);
  top()?.view.close();
  await closed;
}

/** Shows another pane and returns to the first. */
function lookAtPane(): void {
  const panes = new Panes(top()?.view as View, ['one', 'two']);
  panes.show('two');
  panes.returnTo('one');
}

const note = (Note: string) => () => save(SaveNote, { Note });
const hello = note('Hello');
const [voice, otherVoice] = [1, 2].map(() => new File(['OggS'], 'voice.ogg')) as [File, File];
const speak = (strSendDate: string, file = voice) => {
  return () => UploadFile(audio, file, { strSendDate });
};
const lost = networkError;
const answered = ['1'];

test.each<[boolean, string, Answer, Save, (() => unknown) | undefined, Save]>([
  [true, 'the same after a lost reply', lost, hello, undefined, hello],
  [true, 'the same recording after a lost reply', lost, speak('10:10'), undefined, speak('10:10')],
  [true, 'the same, confirmed again', lost, hello, () => isConfirmed('Sure?'), hello],
  [false, 'the same after an answer', answered, hello, undefined, hello],
  [false, 'another text', lost, hello, undefined, note('Bye')],
  [false, 'another recording', lost, speak('10:10'), undefined, speak('10:10', otherVoice)],
  [false, 'a recording for another time', lost, speak('10:10'), undefined, speak('11:10')],
  [false, 'the same after another kind of save', lost, hello, () => save(SaveColour, {}), hello],
  [false, 'the same after an upload', lost, hello, speak('10:10'), hello],
  [false, 'the same on a later screen', lost, hello, openScreen, hello],
  [false, 'the same after an overlay', lost, hello, lookAtHistory, hello],
  [false, 'the same after another pane', lost, hello, lookAtPane, hello],
])('a second attempt: %s, %s', async (isSecondAttempt, _name, answer, first, meanwhile, second) => {
  const markOf = async (attempt: Save) => {
    await attempt();
    return server.calls.at(-1)?.attempt;
  };
  server.answerAll(answer);
  const mark = await markOf(first);
  expect(mark).toMatch(/^\d+-\d+-\d+-\d+$/);
  server.answerAll(answered);
  await meanwhile?.();
  expect((await markOf(second)) === mark).toBe(isSecondAttempt);
  expect(await markOf(second)).not.toBe(mark);
});

test('a reply that is lost after the user has left makes no second attempt of the next save', async () => {
  const answer = server.hold('SaveNote');
  const saves = [save(SaveNote, { Note: 'Hello' }, { mayLeave: true })];
  await openScreen();
  await answer(lost);
  saves.push(save(SaveNote, { Note: 'Hello' }));
  await answer(answered);
  await Promise.all(saves);
  const [first, second] = server.calls.filter(({ method }) => method === 'SaveNote');
  expect(second?.attempt).not.toBe(first?.attempt);
});
