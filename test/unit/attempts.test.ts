/** Which saves the app marks as further attempts of the same one. */
import { beforeEach, expect, test } from 'vitest';
import { text } from '../../src/api/fields.ts';
import { method } from '../../src/api/method.ts';
import { ScheduledAudioNotification } from '../../src/api/uploads.ts';
import { save } from '../../src/core/server.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { UploadFile } from '../../src/device/pictures/upload.ts';
import { type Answer, fakeServer, networkError } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

type Save = () => Promise<unknown>;

const server = fakeServer();
const SaveNote = method('SaveNote', { Note: text(50) }).returns();
const SaveColour = method('SaveColour', {}).returns();
const audio = { ...ScheduledAudioNotification, fields: ['strSendDate'] } as const;

beforeEach(() => {
  runOn(testPhone());
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 7, m_strUserId: '12' });
  showHostPage();
  openScreen();
});

function openScreen(): HTMLElement {
  const screen = document.createElement('div');
  document.getElementById('BodyContent')?.prepend(screen);
  return screen;
}

const note = (Note: string) => () => save(SaveNote, { Note });
const hello = note('Hello');
const voice = new File(['OggS'], 'voice.ogg');
const speak = (strSendDate: string, file = voice) => {
  return () => UploadFile(audio, file, { strSendDate });
};
const lost = networkError;
const answered = ['1'];

test.each<[boolean, string, Answer, Save, (() => unknown) | undefined, Save]>([
  [true, 'the same after a lost reply', lost, hello, undefined, hello],
  [true, 'the same recording after a lost reply', lost, speak('10:10'), undefined, speak('10:10')],
  [true, 'with another kind of save in between', lost, hello, () => save(SaveColour, {}), hello],
  [true, 'with another screen opened and closed over it', lost, hello, () => openScreen().remove(), hello],
  [false, 'the same after an answer', answered, hello, undefined, hello],
  [false, 'another text', lost, hello, undefined, note('Bye')],
  [
    false,
    'another recording',
    lost,
    speak('10:10'),
    undefined,
    speak('10:10', new File(['OggS'], 'voice.ogg')),
  ],
  [false, 'a recording for another time', lost, speak('10:10'), undefined, speak('11:10')],
  [false, 'the same after another text was saved', lost, hello, note('Bye'), hello],
  [false, 'the same on a later screen', lost, hello, openScreen, hello],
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
