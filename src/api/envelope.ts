/**
 * The wire form of a request: `{strData:'…'}`, a lenient relative of JSON with text between apostrophes.
 * The app writes it and the local server reads it, so both directions are in this file.
 */
import type { Method, Slots } from './method.ts';
import { string, withoutBoolean } from './replies.ts';

/** Characters that the escaped form leaves as they are. */
const UNESCAPED = /[^A-Za-z0-9@*_+\-./]/g;

export function escapeText(text: string): string {
  return text.replace(UNESCAPED, (unit) => {
    const code = unit.charCodeAt(0);
    return code < 256 ? `%${hex(code, 2)}` : `%u${hex(code, 4)}`;
  });
}

export function unescapeText(text: string): string {
  return text.replace(/%u([0-9a-fA-F]{4})|%([0-9a-fA-F]{2})/g, (_, wide, narrow) =>
    String.fromCharCode(Number.parseInt(wide ?? narrow, 16)),
  );
}

/** Some methods write "+" as a mark, since the escaped form leaves it bare. */
const PLUS_MARK = '$KVPlus$';

export function hidePlus(text: string): string {
  return text.replaceAll('+', PLUS_MARK);
}

export function showPlus(text: string): string {
  return text.replaceAll(PLUS_MARK, '+');
}

function hex(code: number, digits: number): string {
  return code.toString(16).toUpperCase().padStart(digits, '0');
}

/** The request's JSON text in the method's order. `record` holds the caller's identity and the fields' values. */
export function requestText(method: Method, record: object): string {
  if (method.form === 'empty') return '';
  const values = record as Record<string, unknown>;
  const members = Object.entries(method.fields).map(([name, { identity }]) => [
    name,
    identity && values[name] === undefined ? values[identity] : values[name],
  ]);
  const json = JSON.stringify(Object.fromEntries(members));
  return method.form === 'escaped' ? escapeText(json) : protect(json);
}

export function requestBody(payload: string, contacts?: string): string {
  const second = contacts === undefined ? '' : `, strContactsJson:'${contacts}'`;
  return `{strData:'${payload}'${second}}`;
}

/** Keeps an apostrophe from ending the text early, and a backslash from being taken for an escape. */
function protect(text: string): string {
  return text.replace(/[\\']/g, '\\$&');
}

const BODY = /^\{strData:'([^'\\]*(?:\\.[^'\\]*)*)'(?:, strContactsJson:'([^'\\]*(?:\\.[^'\\]*)*)')?\}$/s;

/** Reads a request body; undefined when it does not have the wire form. */
export function readBody(body: string): { record: unknown; contacts: unknown } | undefined {
  const [, data, contacts] = BODY.exec(body) ?? [];
  if (data === undefined) return undefined;
  return { record: readPayload(data), contacts: contacts === undefined ? undefined : readPayload(contacts) };
}

function readPayload(text: string): unknown {
  const payload = text.replace(/\\(.)/gs, '$1');
  if (payload === '') return {};
  return JSON.parse(payload.startsWith('%') ? unescapeText(payload) : payload);
}

/** A method's answer as the reply's texts. Slots that it leaves out are empty, and the last of them aren't sent. */
export function replyTexts({ slots }: Method, answer: object): Slots {
  const given = { status: '1', ...answer } as Record<string, unknown>;
  const texts = Object.entries(slots).map(([name, { write = String }]) =>
    given[name] === undefined ? '' : write(given[name]),
  );
  return texts.slice(0, texts.findLastIndex(Boolean) + 1);
}

/** What a slot holds. The server leaves unused ones out, empty or null. */
function dataIn(slot: unknown): unknown {
  return slot === null || slot === '' || slot === 'null' ? undefined : withoutBoolean(slot);
}

/** The reply that the texts stand for; undefined if it is damaged or lacks a `fact`. */
export function readReply({ slots }: Method, texts: readonly unknown[]): object | undefined {
  if (texts.length === 0) return undefined;
  const given = texts.map(dataIn);
  const status = string.read(given[0]);
  try {
    const values = Object.entries(slots).map(([name, { read }], at) => [name, read(given[at], status)]);
    return Object.fromEntries(values);
  } catch {
    return undefined;
  }
}
