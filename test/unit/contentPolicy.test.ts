// @vitest-environment node
import type { Plugin } from 'vite';
import { afterEach, expect, test, vi } from 'vitest';
import config from '../../vite.config.ts';

afterEach(() => vi.unstubAllEnvs());

/** The rules of the policy that name a site of the example domain, after a build with this setting. */
function rulesFor(setting: string, value: string): string[] {
  vi.stubEnv(setting, value);
  const [plugin] = config({ mode: 'test', command: 'build' }).plugins as Plugin[];
  const fillIn = plugin?.transformIndexHtml as (page: string) => string;
  const rules = fillIn('%CONTENT_POLICY%').replace(/ +/g, ' ').split('; ');
  return rules.filter((rule) => rule.includes('.example'));
}

test('the policy gives each site that the build names its own rights, and no others', () => {
  expect(rulesFor('VITE_VIDEO_ADDRESS', '')).toEqual([]);
  expect(rulesFor('VITE_VIDEO_ADDRESS', 'https://videos.example/embed/7?hl=en')).toEqual([
    "frame-src 'self' https://videos.example",
  ]);
  vi.unstubAllEnvs();
  const servers = 'https://a.example https://b.example:8443';
  expect(rulesFor('VITE_OTHER_SERVERS', ' https://a.example/Kovira  https://b.example:8443')).toEqual([
    `connect-src 'self' ${servers}`,
    `img-src 'self' data: blob: ${servers}`,
    `media-src 'self' blob: ${servers}`,
  ]);
});
