/** Markup that the server writes: without scripts, handlers, frames, or names of the app's operations. */
import { Markup } from './markup.ts';

export async function sanitised(text: string): Promise<Markup> {
  const { default: purifier } = await import('dompurify');
  return new Markup(purifier.sanitize(text, { ALLOW_DATA_ATTR: false }));
}
