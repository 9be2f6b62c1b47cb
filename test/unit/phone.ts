import { vi } from 'vitest';
import type { Phone, PhoneEvent } from '../../src/platform/phone.ts';

/** A phone that notes the toasts it shows and raises the events it is told to. */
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
    position: vi.fn(),
    openOutside: vi.fn(),
    choosePicture: vi.fn(),
    ...changes,
  };
  return { ...phone, raise: (event: PhoneEvent) => handlers.get(event)?.() };
}
