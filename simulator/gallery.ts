/** The phone's gallery and camera: sample photos, files that the app must refuse, and a file of your own. */
import { chooseFile } from '../src/platform/chooseFile.ts';
import type { PictureSource } from '../src/platform/phone.ts';
import { create } from './elements.ts';
import './gallery.css';
import { showSystemDialog } from './screen.ts';

interface Scene {
  name: string;
  file: string;
  sky: [top: string, horizon: string];
  sun: string;
  land: string[];
}

const HILLS: Scene = {
  name: 'Hills',
  file: 'hills.jpg',
  sky: ['#6db7e8', '#e3f4fb'],
  sun: '#fff3cf',
  land: ['#8cc79a', '#4c9c70', '#1f6b50'],
};
const SCENES: Scene[] = [
  HILLS,
  {
    name: 'Sunset',
    file: 'sunset.jpg',
    sky: ['#6b3a82', '#ffb86b'],
    sun: '#ffe9a8',
    land: ['#b0527a', '#6e2f63', '#351a45'],
  },
  {
    name: 'Dunes',
    file: 'dunes.png',
    sky: ['#2a9db0', '#fdf0d0'],
    sun: '#ffffff',
    land: ['#f0c987', '#dc9f55', '#b3702f'],
  },
];

const [WIDTH, HEIGHT] = [800, 600];
const TOO_LARGE = 8 * 1024 * 1024;

/** Undefined when the person cancels. */
export function choosePicture(source: PictureSource): Promise<File | undefined> {
  const title = source === 'camera' ? 'Camera' : 'Photos';
  return showSystemDialog<File | undefined>(title, undefined, (answer) => {
    const option = (label: string, file: () => Promise<File | undefined>, ...picture: Node[]) =>
      create('button', { type: 'button', onclick: async () => answer(await file()) }, ...picture, label);
    const photos = SCENES.map((scene) => option(scene.name, () => photo(scene), draw(scene)));
    return [
      create('h2', {}, title),
      create(
        'div',
        { className: 'gallery' },
        ...photos,
        option(
          'Too large',
          async () => new File([await photo(HILLS), new Uint8Array(TOO_LARGE)], 'large.jpg'),
        ),
        option('Wrong type', async () => new File(['GIF89a'], 'animation.gif')),
        option('A file of your own', () => chooseFile('library')),
      ),
      create(
        'div',
        { className: 'answers' },
        option('Cancel', async () => undefined),
      ),
    ];
  });
}

async function photo(scene: Scene): Promise<File> {
  const type = scene.file.endsWith('.png') ? 'image/png' : 'image/jpeg';
  const [, encoded = ''] = draw(scene).toDataURL(type).split(',');
  return new File([Uint8Array.from(atob(encoded), (byte) => byte.charCodeAt(0))], scene.file, { type });
}

function draw({ name, sky, sun, land }: Scene): HTMLCanvasElement {
  const canvas = create('canvas', { width: WIDTH, height: HEIGHT });
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  const gradient = pen.createLinearGradient(0, 0, 0, HEIGHT * 0.6);
  gradient.addColorStop(0, sky[0]);
  gradient.addColorStop(1, sky[1]);
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  pen.fillStyle = sun;
  pen.arc(WIDTH * 0.62, HEIGHT * 0.36, 70, 0, 2 * Math.PI);
  pen.fill();
  land.forEach((colour, row) => {
    pen.fillStyle = colour;
    pen.beginPath();
    pen.moveTo(0, HEIGHT);
    for (let x = 0; x <= WIDTH; x += 8) {
      pen.lineTo(
        x,
        HEIGHT * (0.55 + row * 0.14) + 40 * Math.sin(x / (90 + row * 30) + row * 2 + name.length),
      );
    }
    pen.lineTo(WIDTH, HEIGHT);
    pen.fill();
  });
  return canvas;
}
