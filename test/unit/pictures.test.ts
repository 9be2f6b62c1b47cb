import { beforeEach, expect, test } from 'vitest';
import { string } from '../../src/api/replies.ts';
import { GetServerInfo } from '../../src/core/serverAddress.ts';
import { runOn } from '../../src/core/state.ts';
import { PrepareDefaultImage, PrepareImageWithOrgExt } from '../../src/device/pictures/addresses.ts';
import { desktopPhone } from '../../src/platform/desktop.ts';
import { showHostPage } from './hostPage.ts';

const silhouette = './img/profile-pic-placeholder.svg';

beforeEach(() => {
  runOn(desktopPhone);
  GetServerInfo();
});

test.each([
  ['', silhouette],
  [null, silhouette],
  [true, silhouette],
  [{}, silhouette],
  [' pictures/a b.jpg ', `${location.origin}/Kovira/pictures/a%20b.jpg`],
  ['https://pictures.example/a.jpg', 'https://pictures.example/a.jpg'],
  ['javascript:alert(1)', silhouette],
  ['http://', silhouette],
])('the picture %j is shown from %s', (path, address) => {
  expect(PrepareDefaultImage(string.read(path))).toBe(address);
});

test.each([
  ['people/x.JPG', '_large', 'people/x_large.jpg'],
  ['people/x.y.png', '_large', 'people/x.y_large.png'],
  ['people/.jpg', '_large', 'people/.jpg'],
  ['people.old/x', '_large', 'people.old/x'],
  ['people/x.JPG', '', 'people/x.JPG'],
])('the full-size copy of %s with the suffix "%s" is %s', (path, suffix, copy) => {
  expect(PrepareImageWithOrgExt(path, suffix)).toBe(copy);
});

test('the viewer opens on the tapped picture and steps to the ends', async () => {
  showHostPage();
  const { Cmn_NextImage, Cmn_PreviousImage, Cmn_ShowImagesInPopup, Cmn_ShowProfileImageInPopup } =
    await import('../../src/device/pictures/viewer.ts');
  const shown = () => {
    const arrows = [...document.querySelectorAll<HTMLElement>('#divImagesPopup > button')].filter(
      (arrow) => !arrow.hidden,
    );
    const name = document.querySelector('img')?.src.split('/').at(-1);
    return [name, ...arrows.map((arrow) => arrow.id)].join(' ');
  };
  const three = [1, 2, 3].map((ID) => ({ ID, IP: `${ID}.jpg`, IC: 0 }));

  Cmn_ShowImagesInPopup(2, three);
  expect(shown()).toBe('2.jpg LnkPrevious LnkNext');
  Cmn_NextImage();
  expect(shown()).toBe('3.jpg LnkPrevious');
  Cmn_NextImage();
  Cmn_PreviousImage();
  Cmn_PreviousImage();
  expect(shown()).toBe('1.jpg LnkNext');
  Cmn_ShowProfileImageInPopup(7, 'face.jpg', 0);
  expect(shown()).toBe('face.jpg');
});
