import { expect, test, vi } from 'vitest';

test('served support contacts only fill in for those that the build lacks', async () => {
  const served = { server: '/Kovira', supportPhone: '9000000000', supportEmail: 'support@kovira.example' };
  const tag = document.createElement('meta');
  document.head.append(Object.assign(tag, { name: 'kovira-settings', content: JSON.stringify(served) }));
  vi.stubEnv('VITE_SERVER', 'https://kovira.example/Kovira');
  vi.stubEnv('VITE_SUPPORT_PHONE', '9123456789');
  vi.stubEnv('VITE_SUPPORT_EMAIL', '');
  vi.resetModules();
  const { settings } = await import('../../src/core/settings.ts');
  vi.unstubAllEnvs();
  expect(settings).toMatchObject({
    server: `${location.origin}/Kovira`,
    supportPhone: '9123456789',
    supportEmail: served.supportEmail,
  });
});
