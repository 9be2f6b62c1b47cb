import { unescapeText } from '../api/envelope.ts';
import { textOf } from '../api/replies.ts';
import { html, type Markup } from './markup.ts';

const digits = '0123456789';
const letters = 'abcdefghijklmnopqrstuvwxyzABCDEFGHIJKLMNOPQRSTUVWXYZ';
const place = `${letters}${digits} {}'()&`;
const name = `${place}.`;

/** The characters that each kind of input accepts. */
export const accepted = {
  digits,
  digitsAndComma: `${digits},`,
  digitsAndHyphen: `${digits}-`,
  place,
  name,
  nameAndQuote: `${name}"`,
  title: `${name}-_`,
  landmark: `${name},-`,
  /** Printable ASCII and line feeds. */
  freeText: `${letters}${digits} !"#$%&'()*+,-./:;<=>?@[\\]^_\`{|}~\n`,
} as const;

export function keepCharacters(text: string, accepted: string): string {
  return [...text].filter((character) => accepted.includes(character)).join('');
}

/** Whether a text can be sent as a message: printable ASCII on one line. */
export function checkSpeclChrsRegExpr(text: string): boolean {
  return /^[ -~]*$/.test(text);
}

/** Whether this is an Indian mobile number, with or without its leading 0. */
export function checkMobileRegExpr(text: string): boolean {
  return /^0?[6-9]\d{9}$/.test(text);
}

export function IsEmailValid(text: string): boolean {
  return EMAIL.test(text);
}

const ATOM = /[^\s@"<>()[\]\\.,;:]+/.source;
const LOCAL_PART = `(${ATOM}(\\.${ATOM})*|".+")`;
const DOMAIN = /(\[\d{1,3}(\.\d{1,3}){3}\]|([a-zA-Z\d-]+\.)+[a-zA-Z]{2,})/.source;
const EMAIL = new RegExp(`^${LOCAL_PART}@${DOMAIN}$`);

/** Percent-encodes the characters that the keyword search reads as its own, and no others. */
export function EncryptString(text: string): string {
  return text.replace(/[&+#='\\]/g, (sign) => `%${sign.charCodeAt(0).toString(16).toUpperCase()}`);
}

/** The positions that a text takes in an SMS, where ^ ~ { } [ ] \ | take two. Percent codes count decoded. */
export function CalculateSMSLength(text: string): number {
  return unescapeText(text)
    .trim()
    .replace(/[\^~{}[\]\\|]/g, '..').length;
}

/** The address that dials a number. An Indian mobile number gets its country code in place of a leading 0. */
export function dialAddress(number: string): string {
  if (checkMobileRegExpr(number)) return `tel:+91${number.slice(-10)}`;
  return `tel:${encodeURI(number).replaceAll('#', '%23')}`;
}

/** The address that writes an e-mail. A "?" or "&" in the recipient can't add a subject or more recipients. */
export function mailAddress(recipient: string): string {
  return `mailto:${recipient.replace(/[?&%#,;\s]/g, encodeURIComponent)}`;
}

/** An e-mail address to show. A line too short for it breaks after the "@". */
export function mailText(address: string): Markup {
  const domain = address.indexOf('@') + 1;
  return html`${address.slice(0, domain)}<wbr>${address.slice(domain)}`;
}

/** A link that dials the number. */
export function GetMobileLink(number: string): Markup {
  return html`<a href="${dialAddress(number)}">${number}</a>`;
}

/** Writes ' and " for the curly quotes that an iPhone types, but for those to keep. */
export function withStraightQuotes(text: string, kept = ''): string {
  const straight = (sign: string) => ('‘’'.includes(sign) ? "'" : '"');
  return text.replace(/[‘’“”]/g, (sign) => (kept.includes(sign) ? sign : straight(sign)));
}

/** A text as filters and suggestions compare it: case, outer blanks and the kind of quotes don't count. */
export function comparable(text: string): string {
  return withStraightQuotes(text.trim()).toLowerCase();
}

/** Fields as one line, "Malkajgiri, Secunderabad". Empty ones are left out. */
export function joined(...values: (string | undefined)[]): string {
  return values.flatMap((value) => value?.trim() || []).join(', ');
}

/** A text's length as requests limit it: an emoji counts as one. */
export function lengthOf(text: string): number {
  return [...text].length;
}

/** At most so many characters of the text, counted like `lengthOf`. Never cuts an emoji in half. */
export function startOf(text: string, longest: number): string {
  return [...text].slice(0, longest).join('');
}

/** Cuts a longer text and adds "...". */
export function shortened(text: string, longest: number): string {
  const start = startOf(text, longest);
  return start === text ? text : `${start}...`;
}

/** A typed multi-line text as the server stores it. Replies that hold one describe it as `multiline`. */
export function withBreakMarks(text: string): string {
  return text.replaceAll('\n', '<br>');
}

type Placeholder<Text> = Text extends `${string}$${infer Name}$${infer Rest}`
  ? Name | Placeholder<Rest>
  : Text extends `${string}<${infer Name}>${infer Rest}`
    ? Name | Placeholder<Rest>
    : never;

/** A catalogue text with its `$Name$` or `<Name>` placeholders filled. A missing or misspelt name fails the build. */
export function filled<Text extends string>(
  text: Text,
  values: Record<Placeholder<Text>, string | number>,
): string {
  return text.replace(/\$\w+\$|<\w+>/g, (mark) => textOf(values[mark.slice(1, -1) as Placeholder<Text>]));
}
