import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import {
  ClientPictureUpload,
  LocationPictureUpload,
  MEGABYTE,
  ProfilePictureUpload,
  ScheduledAudioNotification,
} from '../../src/api/uploads.ts';
import { m_arrMsgs } from '../../src/core/messages/common.ts';
import { manageOnLineMode } from '../../src/core/online.ts';
import { register } from '../../src/core/operations.ts';
import { core, Env, runOn } from '../../src/core/state.ts';
import { PrepareDefaultImage } from '../../src/device/pictures/addresses.ts';
import { ManageFileChooseOperation } from '../../src/device/pictures/chooser.ts';
import { bindPictureField } from '../../src/device/pictures/field.ts';
import { UploadFile } from '../../src/device/pictures/upload.ts';
import { desktopPhone } from '../../src/platform/desktop.ts';
import type { Phone } from '../../src/platform/phone.ts';
import { fakeServer, httpError, networkError, noAnswer } from './fakeServer.ts';
import { showHostPage } from './hostPage.ts';
import { testPhone } from './phone.ts';

/** A canvas is needed to redraw a picture, so the browser tests do that. */
const redraw = vi.hoisted(() => vi.fn<(picture: File) => Promise<File | undefined>>());
vi.mock('../../src/device/pictures/redraw.ts', () => ({ redraw }));

const server = fakeServer();
const photo = (name: string, size = 10) => new File([new Uint8Array(size)], name);
const choosePicture = vi.fn<Phone['choosePicture']>();
let toasts: string[];
let screen: AbortController;

beforeEach(() => {
  toasts = [];
  screen = new AbortController();
  choosePicture.mockReset();
  redraw.mockReset().mockImplementation(async (picture) => picture);
  runOn(testPhone({ choosePicture, toast: (text) => void toasts.push(text) }));
  Object.assign(core, { m_nEnv: Env.AndroidApp, m_nLoginTrkId: 7, m_strUserId: '12' });
  manageOnLineMode(true);
  showHostPage();
});
afterEach(() => {
  screen.abort();
  vi.useRealTimers();
});

describe('choosing', () => {
  const tooLarge = `${m_arrMsgs.msgSlctFileOverSize}3 MB`;

  test.each([
    ['client', 'library', photo('a.jpg', 3 * MEGABYTE), '.jpg'],
    ['client', 'library', photo('a.jpg', 3 * MEGABYTE + 1), `${tooLarge}.`],
    ['profile', 'library', photo('a.jpg', 3 * MEGABYTE + 1), tooLarge],
    ['post', 'camera', photo('a.jpg', 3 * MEGABYTE + 1), tooLarge],
    ['profile', 'library', undefined, m_arrMsgs.msgSelectImgFormat],
    ['wall', 'camera', undefined, m_arrMsgs.msgSelectImgFormat],
    ['wall', 'library', undefined, m_arrMsgs.msgSlctValidFileType],
  ] as const)('%s picture from the %s, case %#', async (kind, source, redrawn, outcome) => {
    choosePicture.mockResolvedValue(async () => photo('IMG_0002.HEIC', 4 * MEGABYTE));
    redraw.mockResolvedValue(redrawn);
    const chosen = await ManageFileChooseOperation(kind, source, screen.signal);
    expect(chosen ? [chosen.extension, ...toasts] : toasts).toEqual([outcome]);
  });

  test.each(['read', 'redrawn'])(
    'while a picture is %s, taps are refused, and leaving drops it',
    async (step) => {
      const choose = () => ManageFileChooseOperation('post', 'library', screen.signal);
      const isBusy = () => document.querySelector('.show-preloader') !== null;
      let finish = () => {};
      const held = new Promise<undefined>((done) => {
        finish = () => done(undefined);
      });
      choosePicture.mockResolvedValue(async () => (step === 'read' && (await held)) || photo('a.jpg'));
      redraw.mockReturnValueOnce(step === 'redrawn' ? held : Promise.resolve(undefined));
      const first = choose();
      await vi.waitUntil(isBusy, 15_000);
      expect(await choose()).toBeUndefined();
      screen.abort();
      expect(isBusy()).toBe(false);
      finish();
      expect([await first, toasts, choosePicture.mock.calls.length]).toEqual([undefined, [], 1]);
    },
  );

  test('the user is told why the camera can’t be used: not allowed, offline, or on the desktop', async () => {
    vi.stubGlobal('alert', (text: string) => toasts.push(text));
    choosePicture.mockResolvedValueOnce('refused');
    await ManageFileChooseOperation('post', 'camera', screen.signal);
    manageOnLineMode(false);
    await ManageFileChooseOperation('post', 'camera', screen.signal);
    runOn({ ...desktopPhone, choosePicture });
    await ManageFileChooseOperation('post', 'camera', screen.signal);
    const { msgDeniedCameraPermission, msgCmraNotAllowdOffline, msgCmraNotAllowd } = m_arrMsgs;
    expect(toasts).toEqual([msgDeniedCameraPermission, msgCmraNotAllowdOffline, msgCmraNotAllowd]);
    expect(choosePicture).toHaveBeenCalledOnce();
  });

  test('one choice runs at a time, until it fails or its screen is left', async () => {
    const choose = (signal = screen.signal) => ManageFileChooseOperation('post', 'library', signal);
    choosePicture
      .mockRejectedValueOnce(new Error('No gallery'))
      .mockReturnValueOnce(new Promise(() => {}))
      .mockResolvedValue(async () => photo('a.jpg'));
    await choose();
    expect(toasts).toEqual([expect.stringContaining('error message : No gallery')]);
    const earlier = new AbortController();
    void choose(earlier.signal);
    expect(await choose()).toBeUndefined();
    earlier.abort();
    expect(await choose()).toBeDefined();
  });

  test('a form’s saved picture is removed, replaced, and removed again', async () => {
    const button = document.createElement('button');
    const changed = vi.fn();
    const field = bindPictureField(button, 'post', screen.signal, changed);
    const pick = async (option: string) => {
      changed.mockClear();
      button.click();
      document.querySelector<HTMLDialogElement>('#DivImageLinks')?.close(option);
      await vi.waitUntil(() => changed.mock.calls.length > 0, 15_000);
      return [field.isRemoved, field.chosen?.file.name, button.querySelector('img') !== null];
    };
    choosePicture.mockResolvedValue(async () => photo('new.jpg'));
    field.reset({ ID: 4, IP: 'https://pictures.example/old.jpg', IC: 0 });
    expect(await pick('remove')).toEqual([true, undefined, false]);
    expect(await pick('camera')).toEqual([false, 'new.jpg', true]);
    expect(await pick('remove')).toEqual([true, undefined, false]);
  });
});

describe('uploading', () => {
  const send = () => UploadFile(ProfilePictureUpload, photo('a.jpg'), {});
  const transferFailed = 'Oops! Could not upload file. Please select another file from Gallery.';

  test('sends the mode’s fields, gives the path, and makes pictures load again', async () => {
    const picture = 'https://pictures.example/a.jpg';
    const before = PrepareDefaultImage(picture);
    server.answerAll(new Response('1$ZNSEP$a\\b.jpg$ZNSEP$'));
    expect(await UploadFile(LocationPictureUpload, photo('a.jpg'), { LFileImagePath: 'a b&c%' })).toEqual({
      path: 'a/b.jpg',
    });
    expect(server.calls[0]?.method).toBe('Index.aspx?Mode=2&UId=12&LID=7&LFileImagePath=a%20b%26c%25');
    expect(PrepareDefaultImage(picture)).not.toBe(before);
  });

  test.each([
    ['a refusal', new Response('0$ZNSEP$$ZNSEP$'), m_arrMsgs.msgFailedToUploadImg],
    ['an empty reply', new Response(''), m_arrMsgs.msgFailedToUploadImg],
    ['an HTTP error', httpError, transferFailed],
    ['a dead line', networkError, transferFailed],
    ['no answer', noAnswer, transferFailed],
  ])('reports %s and removes the overlay', async (_name, answer, text) => {
    vi.useFakeTimers();
    server.answerAll(answer);
    const upload = send();
    expect(document.querySelector('.show-preloader')).not.toBeNull();
    await vi.advanceTimersByTimeAsync(60_000);
    expect([await upload, toasts]).toEqual([null, [text]]);
    expect(document.querySelector('.show-preloader')).toBeNull();
  });

  test.each([
    ['', { path: '' }],
    ['Saved', { path: '' }],
    ['0$ZNSEP$$ZNSEP$', null],
  ])('a client’s picture is stored unless the reply refuses it: "%s"', async (reply, outcome) => {
    server.answerAll(new Response(reply));
    expect(await UploadFile(ClientPictureUpload, photo('a.jpg'), { ClientFileImagePath: 'a' })).toEqual(
      outcome,
    );
    expect(toasts).toEqual(outcome ? [] : [m_arrMsgs.msgFailedToUploadImg]);
  });

  test('a large file on a slow line gets more time', async () => {
    vi.useFakeTimers();
    server.answerAll(() => new Promise((late) => setTimeout(late, 60_000, new Response('1$ZNSEP$a'))));
    const upload = UploadFile(ProfilePictureUpload, photo('a.jpg', MEGABYTE), {});
    await vi.advanceTimersByTimeAsync(60_000);
    expect(await upload).toEqual({ path: 'a' });
  });

  test('"no session" ends the login that sent the file, and no later one', async () => {
    register({ showpage: vi.fn() });
    server.answerAll(new Response('0$MEDSEP$no session'));
    const record = () => UploadFile({ ...ScheduledAudioNotification, fields: [] }, photo('a.mp3'), {});
    const late = record();
    core.m_nLoginTrkId = 8;
    await expect(late).rejects.toThrow('session has ended');
    expect([core.m_nLoginTrkId, toasts]).toEqual([8, []]);
    await expect(record()).rejects.toThrow('session has ended');
    expect([core.m_nLoginTrkId, toasts]).toEqual([0, []]);
  });
});
