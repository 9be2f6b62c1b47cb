/** Limits texts as the server does, for which an emoji is one character. A `maxlength` would count it as two. */
import { cursorIn, rewrite, type TextField } from '../core/forms.ts';
import { lengthOf, startOf } from '../core/text.ts';

/** Drops what was just entered beyond the limit. Cutting the end would destroy text that was there before. */
export function cutAtCursor(text: string, at: number, longest: number) {
  const after = startOf(text.slice(at), longest);
  const entered = startOf(text.slice(0, at), longest - lengthOf(after));
  return { text: entered + after, cursor: entered.length };
}

/** Runs for each key: a field without a typing rule can name its limit in the markup, as `data-longest`. */
export function keepLongest({ target }: Event): void {
  const field = target as TextField;
  const { longest } = field.dataset;
  if (!longest || lengthOf(field.value) <= Number(longest)) return;
  const { text, cursor } = cutAtCursor(field.value, cursorIn(field), Number(longest));
  rewrite(field, text, cursor);
}
