/** The phone's gallery and camera: sample photos, a file that the app must refuse, and a file of your own. */
import { withCameraData } from '../samples/cameraData.ts';
import { chooseFile } from '../src/platform/chooseFile.ts';
import type { PictureSource, ReadPicture } from '../src/platform/phone.ts';
import { create } from './elements.ts';
import './gallery.css';
import { showSystemDialog } from './screen.ts';

/**
 * What `draw` needs for one picture. The ending of `file` also decides which kind of photo it
 * becomes, and `land` runs from the farthest ridge to the nearest.
 */
interface Scene {
  name: string;
  file: string;
  sky: [top: string, horizon: string];
  sun: string;
  land: string[];
}

const SCENES: Scene[] = [
  {
    name: 'Hills',
    file: 'hills.jpg',
    sky: ['#6db7e8', '#e3f4fb'],
    sun: '#fff3cf',
    land: ['#8cc79a', '#4c9c70', '#1f6b50'],
  },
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
/** A phone's camera takes 12 megapixels, which are more than the server accepts. */
const PHOTO = { width: 4032, height: 3024 };
/**
 * The number of zero bytes put after the JPEG data to give the file a camera photo's weight.
 * Decoders stop at the image's end marker, so the picture looks the same.
 */
const PHOTO_SIZE = 4 * 1024 * 1024;

/** Undefined when the person cancels. */
export function choosePicture(source: PictureSource): Promise<ReadPicture | undefined> {
  const title = source === 'camera' ? 'Camera' : 'Photos';
  return showSystemDialog<ReadPicture | undefined>(title, undefined, (answer) => {
    // An answer has two stages: `choose` settles which picture it is, or undefined for none, and
    // the function it yields makes the file only when the app reads it. The large photo is
    // therefore not drawn while the dialog is open.
    const option = (label: string, choose: () => Promise<ReadPicture | undefined>, ...picture: Node[]) =>
      create('button', { type: 'button', onclick: () => answer(choose()) }, ...picture, label);
    const photos = SCENES.map((scene) => option(scene.name, async () => () => photo(scene), draw(scene)));
    return [
      create('h2', {}, title),
      create(
        'div',
        { className: 'gallery' },
        ...photos,
        option('Wrong type', async () => async () => new File(['GIF89a'], 'animation.gif')),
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
  const picture = draw(scene);
  // The PNG stays at 800 × 600, upright and without padding. It gets no media type, so a reader
  // has only its name and content to go by.
  if (scene.file.endsWith('.png')) return new File([await encoded(picture, 'image/png')], scene.file);
  const jpeg = withCameraData(await encoded(onItsSide(picture), 'image/jpeg'));
  return new File([jpeg, new Uint8Array(PHOTO_SIZE)], scene.file, { type: 'image/jpeg' });
}

/** The picture's middle as an upright photo, in the way in which a camera stores it. */
function onItsSide(picture: HTMLCanvasElement): HTMLCanvasElement {
  const canvas = create('canvas', PHOTO);
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  // Moves the origin to the bottom left corner and turns a quarter to the left: x now runs up the
  // canvas and y runs to the right. The scene's top ends up along the left edge.
  pen.translate(0, PHOTO.height);
  pen.rotate(-Math.PI / 2);
  // The slice with an upright photo's proportions: 600 × 3024 / 4032 = 450 wide. It is cut from x
  // = (800 − 450) / 2 = 175 and enlarged to 3024 × 4032 in the turned axes.
  const width = (HEIGHT * PHOTO.height) / PHOTO.width;
  pen.drawImage(picture, (WIDTH - width) / 2, 0, width, HEIGHT, 0, 0, PHOTO.height, PHOTO.width);
  return canvas;
}

function encoded(canvas: HTMLCanvasElement, type: string): Promise<Blob> {
  return new Promise((done) => canvas.toBlob((content) => done(content as Blob), type));
}

function draw({ name, sky, sun, land }: Scene): HTMLCanvasElement {
  const canvas = create('canvas', { width: WIDTH, height: HEIGHT });
  const pen = canvas.getContext('2d') as CanvasRenderingContext2D;
  // The gradient ends at 60% of the height, and below that the horizon colour goes on. The first
  // ridge starts around 55%, so it hides the transition.
  const gradient = pen.createLinearGradient(0, 0, 0, HEIGHT * 0.6);
  gradient.addColorStop(0, sky[0]);
  gradient.addColorStop(1, sky[1]);
  pen.fillStyle = gradient;
  pen.fillRect(0, 0, WIDTH, HEIGHT);
  pen.fillStyle = sun;
  pen.arc(WIDTH * 0.62, HEIGHT * 0.36, 70, 0, 2 * Math.PI);
  pen.fill();
  // Each ridge is painted over the one before and sits 14% of the height lower, with longer waves.
  // The length of the name shifts the waves, so Sunset, with six letters, gets another outline
  // than the two names with five.
  land.forEach((colour, row) => {
    pen.fillStyle = colour;
    pen.beginPath();
    // Starting and ending in the bottom corners makes the wavy line a closed area that can be
    // filled.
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
