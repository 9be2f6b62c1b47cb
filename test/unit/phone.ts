import { vi } from 'vitest';
import type { Phone, PhoneEvent } from '../../src/platform/phone.ts';

/** A fake phone that records its toasts and raises events on demand. */
export function testPhone(changes: Partial<Phone> = {}) {
  const handlers = new Map<PhoneEvent, () => void>();
  const phone: Phone = {
    userAgent: 'Mozilla/5.0 (Linux; Android 15) Chrome/130',
    whenReady: (handler) => handler(),
    on: (event, handler) => void handlers.set(event, handler),
    connectionType: () => 'wifi',
    isOnline: () => true,
    toast: vi.fn(),
    copy: vi.fn(),
    position: vi.fn(() => new Promise<never>(() => {})),
    openOutside: vi.fn(),
    choosePicture: vi.fn(),
    ...changes,
  };
  return { ...phone, raise: (event: PhoneEvent) => handlers.get(event)?.() };
}
