import { core, Env, phone } from '../core/state.ts';

/** Opens the phone's SMS composer, addressed to each number once. The user sends the message from there. */
export function openSmsComposer(numbers: string[], text: string): void {
  // Anything but a number could add fields to the link.
  const recipients = new Set(numbers.map((number) => number.replace(/[^\d+]/g, '')).filter(Boolean));
  const separator = core.m_nEnv === Env.IosApp ? '&' : '?';
  // Half an emoji, left by a text that was cut, can't be encoded.
  const body = encodeURIComponent(text.replace(/\p{Surrogate}/gu, ''));
  phone.openOutside(`sms:${[...recipients].join(';')}${separator}body=${body}`);
}
