/** The lists of what the app handed to the phone and of its usage reports, newest first. */
import { byId, create } from './elements.ts';

export function listHandOver(what: string, detail = '', pictures: File[] = []): void {
  addTo('handed', what, detail, ...pictures.map(preview));
}

export function listReport(what: string, detail = ''): void {
  addTo('reports', what, detail);
}

function addTo(id: string, what: string, detail: string, ...pictures: HTMLElement[]): void {
  const list = byId(id);
  list.prepend(create('li', {}, create('strong', {}, what), ' ', create('span', {}, detail), ...pictures));
  list.scrollTop = 0;
}

function preview(picture: File): HTMLElement {
  const address = URL.createObjectURL(picture);
  const image = create('img', { src: address, alt: picture.name });
  return create('a', { href: address, target: '_blank', title: 'Open in full size' }, image);
}
