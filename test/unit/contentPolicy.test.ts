// @vitest-environment node
import type { Plugin } from 'vite';
import { afterEach, expect, test, vi } from 'vitest';
import config from '../../vite.config.ts';

afterEach(() => vi.unstubAllEnvs());

test.each([
  ['', "frame-src 'self'"],
  ['https://videos.example/embed/7?hl=en', "frame-src 'self' https://videos.example"],
])('with the video address "%s" the policy has %s, and no other right for that site', (address, rule) => {
  vi.stubEnv('VITE_VIDEO_ADDRESS', address);
  const [plugin] = config({ mode: 'test', command: 'build' }).plugins as Plugin[];
  const fillIn = plugin?.transformIndexHtml as (page: string) => string;
  const rules = fillIn('%CONTENT_POLICY%').replace(/ +/g, ' ').split('; ');
  expect(rules.filter((one) => /frame-src|videos/.test(one))).toEqual([rule]);
});
