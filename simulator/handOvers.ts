/** The list of what the app handed to the phone, newest first. */
import { byId, create } from './elements.ts';

export function listHandOver(what: string, detail = '', pictures: File[] = []): void {
  const list = byId('handed');
  list.prepend(
    create('li', {}, create('strong', {}, what), ' ', create('span', {}, detail), ...pictures.map(preview)),
  );
  list.scrollTop = 0;
}

function preview(picture: File): HTMLElement {
  const address = URL.createObjectURL(picture);
  const image = create('img', { src: address, alt: picture.name });
  return create('a', { href: address, target: '_blank', title: 'Open in full size' }, image);
}
