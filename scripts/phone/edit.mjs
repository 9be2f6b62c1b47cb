/** Edits of generated files. Running one again changes nothing, and what the owner has added stays. */
import { readFileSync, writeFileSync } from 'node:fs';

/** Fails if the pattern is missing, so that a changed template can't silently drop a setting. */
export function replaceIn(file, pattern, replacement) {
  const text = readFileSync(file, 'utf8');
  if (text.search(pattern) < 0) throw new Error(`${file} has nothing that matches ${pattern}.`);
  writeFileSync(file, text.replace(pattern, replacement));
}

/** Inserts the text before the pattern, unless the file already contains `marker`. */
export function addOnce(file, { marker, text, before }) {
  if (!readFileSync(file, 'utf8').includes(marker)) replaceIn(file, before, (found) => `${text}\n${found}`);
}

/** Does the same while the text is wanted, and takes it out again afterwards. */
export function addWhile(isWanted, file, addition) {
  if (isWanted) addOnce(file, addition);
  else writeFileSync(file, readFileSync(file, 'utf8').replaceAll(`${addition.text}\n`, ''));
}
