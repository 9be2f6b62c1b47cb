import { beforeEach, describe, expect, test } from 'vitest';
import { FindEnvironment, isMobile } from '../../src/core/environment.ts';
import { callPrefix, GetServerInfo } from '../../src/core/serverAddress.ts';
import { settings } from '../../src/core/settings.ts';
import { core, Env, EnvDetail, runOn } from '../../src/core/state.ts';
import { desktopPhone } from '../../src/platform/desktop.ts';
import type { Device } from '../../src/platform/phone.ts';
import { testPhone } from './phone.ts';

const app = {} as Device;

test.each([
  ['an Android phone’s app', 'Linux; Android 15; wv', app, Env.AndroidApp, EnvDetail.AndroidApp],
  ['an iPhone’s app', 'iPhone; CPU iPhone OS 18', app, Env.IosApp, EnvDetail.IosApp],
  ['an iPad’s app', 'iPad; CPU OS 18', app, Env.IosApp, EnvDetail.IosTablet],
  ['a phone’s browser', 'Linux; Android 15', undefined, Env.PhoneBrowser, EnvDetail.PhoneBrowser],
  ['Windows', 'Windows NT 10.0', undefined, Env.Desktop, EnvDetail.Desktop],
  ['a Linux desktop', 'X11; Linux x86_64', undefined, Env.Desktop, EnvDetail.Desktop],
])('finds %s', (_name, userAgent, device, environment, detail) => {
  runOn(testPhone({ userAgent, device }));
  FindEnvironment();
  expect([core.m_nEnv, core.m_nEnvVal]).toEqual([environment, detail]);
});

test.each([
  ['Mozilla/5.0 Chrome/130.0 Safari/537.36', 'Chrome'],
  ['Mozilla/5.0 Version/18 Safari/605', 'Safari'],
  ['Mozilla/5.0 Gecko firefox/130', 'firefox'],
  ['Mozilla/5.0 (Windows NT 10.0; Trident/7.0)', 'IE'],
  ['curl/8', ''],
])('names the browser of "%s"', (agent, name) => expect(isMobile.Browser(agent)).toBe(name));

describe('the server’s address', () => {
  beforeEach(() => {
    localStorage.clear();
    sessionStorage.clear();
    runOn(testPhone());
    settings.otherServers = ['https://tests.example/Kovira'];
  });
  const other = { strIP: 'other', strPort: '443', strSSL: 'https', nIsRoot: 0, strVirtualDir: 'Kovira' };
  const own = { ...other, strIP: location.hostname, strPort: location.port, strSSL: 'http' };

  test.each([
    ['the build’s', {}, {}, 'https://localhost/Kovira'],
    [
      'a stored server of the page’s origin',
      { objServerInfo: JSON.stringify(own) },
      {},
      `${location.origin}/Kovira`,
    ],
    [
      'a stored server that the build names too',
      { objServerInfo: JSON.stringify({ ...other, strIP: 'tests.example' }) },
      {},
      'https://tests.example/Kovira',
    ],
    [
      'not one that the security policy blocks',
      { objServerInfo: JSON.stringify(other) },
      {},
      'https://localhost/Kovira',
    ],
    ['not a blocked host', { DRServerIP: 'other', DrVirtualDir: 'Other' }, {}, 'https://localhost/Kovira'],
    ['not a malformed host', { DRServerIP: 'a b:c' }, {}, 'https://localhost/Kovira'],
    [
      'not a stored server that lacks its scheme',
      { objServerInfo: '{"strIP":"other"}' },
      {},
      'https://localhost/Kovira',
    ],
    ['not an unreadable one', { objServerInfo: '{' }, {}, 'https://localhost/Kovira'],
    [
      'this run’s host before the stored one',
      { DRServerIP: 'a', DrVirtualDir: 'Other' },
      { DRServerIP: 'localhost' },
      'https://localhost/Other',
    ],
    [
      'a stored port that is switched on',
      { objServerInfo: JSON.stringify({ ...own, strPort: 1 }), DROTHERPORT: location.port, DRPORT: '2' },
      {},
      `${location.origin}/Kovira`,
    ],
    [
      'no stored port that isn’t',
      { DROTHERPORT: '8080', DrVirtualDir: 'Other' },
      {},
      'https://localhost/Other',
    ],
    ['the root', { DRIsRoot: '1' }, {}, 'https://localhost'],
    ['a stored "0" as no root', { DRIsRoot: '0', DrVirtualDir: 'Other' }, {}, 'https://localhost/Other'],
  ])('is %s', (_name, persistent, run, expected) => {
    for (const [key, value] of Object.entries(persistent)) localStorage.setItem(key, value);
    for (const [key, value] of Object.entries(run)) sessionStorage.setItem(key, value);
    GetServerInfo();
    expect(callPrefix()).toBe(expected);
  });

  test('is the page’s own in desktop mode, whatever is stored', () => {
    runOn(desktopPhone);
    localStorage.setItem('objServerInfo', JSON.stringify(other));
    GetServerInfo();
    expect(callPrefix()).toBe('/Kovira');
  });
});
