// @vitest-environment node
import { execFileSync, spawnSync } from 'node:child_process';
import { mkdirSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, onTestFinished, test } from 'vitest';

test.each([
  ['20.19.0', 'https://kovira.example/Kovira', /^.*Node\.js 22.*\n$/],
  ['22.12.0', '', /^Set VITE_SERVER.*\n$/],
  ['22.12.0', 'http://kovira.example/Kovira', /^Set VITE_SERVER.*\n$/],
])('on Node.js %s with the server "%s", npm run phone stops with one line', (node, VITE_SERVER, line) => {
  const script = `Object.defineProperty(process.versions, 'node', { value: '${node}' }); import('./scripts/phone.mjs');`;
  const { status, stdout, stderr } = spawnSync(process.execPath, ['-e', script], {
    env: { ...process.env, VITE_SERVER },
    encoding: 'utf8',
  });
  expect({ status, said: stdout + stderr }).toEqual({ status: 1, said: expect.stringMatching(line) });
});

test.each([
  {
    platform: 'android',
    template: 'android-template',
    complete: 'completeAndroid',
    expected: {
      'app/src/main/AndroidManifest.xml':
        /FINE_LOCATION.*READ_CONTACTS.*RECORD_AUDIO.*"whatsapp".*<\/manifest>\s*$/s,
      'app/src/main/res/values/styles.xml': /@color\/kovira.*<color name="kovira">/s,
      'app/build.gradle': /versionName "7\.1\.0"/,
    },
  },
  {
    platform: 'ios',
    template: 'ios-spm-template',
    complete: 'completeIos',
    expected: {
      'App/App/Info.plist':
        /NSContactsUsage.*NSCameraUsage.*whatsapp<\/string><\/array>\s*<\/dict>\s*<\/plist>/s,
      'App/App/AppDelegate.swift':
        /object: token\)\s*}\s.*userInfo: message\)\s*done\(.newData\)\s*}\s*}\s*$/s,
      'App/App.xcodeproj/project.pbxproj': /^(?!.*DEPLOYMENT_TARGET = 15).*MARKETING_VERSION = 7\.1\.0;/s,
    },
  },
])(
  'the $platform template is completed, and a second run changes nothing',
  ({ platform, template, complete, expected }) => {
    const cwd = mkdtempSync(join(tmpdir(), 'kovira-phone-'));
    onTestFinished(() => rmSync(cwd, { recursive: true }));
    const project = join(cwd, platform);
    mkdirSync(project);
    execFileSync('tar', ['-xzf', `node_modules/@capacitor/cli/assets/${template}.tar.gz`, '-C', project]);
    function run(): string[] {
      const module = pathToFileURL(`scripts/phone/${platform}.mjs`);
      execFileSync(process.execPath, ['-e', `import('${module}').then((it) => it.${complete}('7.1.0'))`], {
        cwd,
      });
      return Object.keys(expected).map((file) => readFileSync(join(project, file), 'utf8'));
    }
    const first = run();
    expect(first).toEqual(Object.values(expected).map((pattern) => expect.stringMatching(pattern)));
    expect(run()).toEqual(first);
  },
);
