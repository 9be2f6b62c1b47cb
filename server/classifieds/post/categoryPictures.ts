/** The pictures on the tiles of the category chooser. */
import type { FastifyInstance } from 'fastify';
import { Category } from '../../../src/api/classifieds.ts';

/**
 * The drawings share these three colours; white is written out where it is used.
 */
const DARK = '#083f35';
const PINE = '#0b5d4e';
const SUN = '#ffc83d';

/**
 * The Record type makes the compiler demand a drawing for each category. An entry is only the
 * inside of an svg element, in coordinates from 0 to 96. It inherits "no fill" and round line ends
 * from the wrapper below, so a shape without a fill or stroke of its own stays invisible. Later
 * shapes cover earlier ones: in the events drawing the coloured header lies over the white sheet.
 */
const DRAWINGS: Record<Category, string> = {
  [Category.promoteYourBusiness]: `<path d="M33 54h11l4 20h-10z" fill="${DARK}"/>
    <path d="M42 38l22-13v44L42 56z" fill="${SUN}"/><rect x="22" y="37" width="22" height="20" rx="6" fill="${PINE}"/>
    <path d="M65 24v46M73 39l5-3M74 47h6M73 55l5 3" stroke="${DARK}" stroke-width="4"/>`,
  [Category.sellOnline]: `<path d="M27 37h42l3 33a4 4 0 01-4 4H28a4 4 0 01-4-4z" fill="${PINE}"/>
    <path d="M38 43V32a10 10 0 0120 0v11" stroke="${DARK}" stroke-width="4"/>
    <path d="M41 51h14M41 56h14M44 51c9 0 9 10-2 10l9 7" stroke="${SUN}" stroke-width="2.5"/>`,
  [Category.realEstateSales]: `<path d="M28 46l20-18 20 18v26H28z" fill="${PINE}"/>
    <path d="M21 48l27-24 27 24" stroke="${DARK}" stroke-width="6"/>
    <rect x="42" y="53" width="12" height="19" rx="2" fill="${SUN}"/><circle cx="48" cy="43" r="4" fill="#fff"/>`,
  [Category.propertyRentals]: `<rect x="25" y="22" width="34" height="52" rx="4" fill="${PINE}"/>
    <path d="M33 33h3M47 33h3M33 44h3M47 44h3M33 55h3M47 55h3" stroke="#fff" stroke-width="5"/>
    <circle cx="65" cy="47" r="10" fill="${SUN}"/><circle cx="65" cy="45" r="3" fill="${DARK}"/>
    <path d="M65 55v17h6M65 65h5" stroke="${SUN}" stroke-width="5"/>`,
  [Category.askAQuestion]: `<path d="M31 24h34a9 9 0 019 9v23a9 9 0 01-9 9H46L33 76V65h-2a9 9 0 01-9-9V33a9 9 0 019-9z" fill="${PINE}"/>
    <path d="M41 39a7 7 0 1111 6c-3 2-4 2-4 5M48 57v.1" stroke="${SUN}" stroke-width="4.5"/>`,
  [Category.events]: `<rect x="23" y="27" width="50" height="47" rx="7" fill="#fff"/>
    <path d="M23 41v-7a7 7 0 017-7h36a7 7 0 017 7v7z" fill="${PINE}"/>
    <path d="M36 22v9M60 22v9" stroke="${DARK}" stroke-width="5"/>
    <path d="M48 45l4 8 9 1-7 6 2 9-8-4-8 4 2-9-7-6 9-1z" fill="${SUN}"/>`,
  [Category.listAJob]: `<path d="M38 35v-5a4 4 0 014-4h12a4 4 0 014 4v5" stroke="${DARK}" stroke-width="4"/>
    <rect x="21" y="34" width="54" height="37" rx="6" fill="${PINE}"/>
    <path d="M23 50h50" stroke="${DARK}" stroke-width="3"/><rect x="43" y="45" width="10" height="10" rx="2" fill="${SUN}"/>`,
  [Category.otherPosts]: `<rect x="27" y="26" width="42" height="49" rx="5" fill="#fff"/>
    <path d="M36 45h24M36 54h24M36 63h14" stroke="${PINE}" stroke-width="4"/>
    <circle cx="48" cy="27" r="8" fill="${SUN}"/><circle cx="48" cy="27" r="3" fill="${DARK}"/>`,
};

/**
 * Relative, with no leading slash: 3 gives QOACategoryImages/3.svg. The route below is built from
 * it, so both change together.
 */
export function categoryPicturePath(category: number): string {
  return `QOACategoryImages/${category}.svg`;
}

export function registerCategoryPictures(app: FastifyInstance): void {
  for (const category of Object.values(Category)) {
    // Put together once for each category at registration, so a request just sends the finished
    // text.
    const svg = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 96 96" fill="none" stroke-linecap="round"
      stroke-linejoin="round">${DRAWINGS[category]}</svg>`;
    // Clients may keep a picture for 86,400 seconds, one day, so a changed drawing can take that
    // long to show under the same path.
    app.get(`/Kovira/${categoryPicturePath(category)}`, (_request, reply) =>
      reply.type('image/svg+xml').header('Cache-Control', 'max-age=86400').send(svg),
    );
  }
}
