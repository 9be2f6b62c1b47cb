// @vitest-environment node
import { execFileSync, spawnSync } from 'node:child_process';
import { cpSync, mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { expect, onTestFinished, test } from 'vitest';

const TEMPLATES = { android: 'android-template', ios: 'ios-spm-template' };

function npmRunPhone(node: string, env: Record<string, string>, cwd = process.cwd()) {
  const module = pathToFileURL('scripts/phone.mjs');
  const script = `Object.defineProperty(process.versions, 'node', { value: '${node}' }); import('${module}');`;
  const options = { cwd, env: { ...process.env, ...env }, encoding: 'utf8' } as const;
  const { status, stdout, stderr } = spawnSync(process.execPath, ['-e', script], options);
  return { status, said: stdout + stderr };
}

/** A folder with the project that Capacitor generates for each platform. */
function generate(...platforms: ('android' | 'ios')[]): string {
  const folder = mkdtempSync(join(tmpdir(), 'kovira-phone-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  for (const platform of platforms) {
    const template = `node_modules/@capacitor/cli/assets/${TEMPLATES[platform]}.tar.gz`;
    mkdirSync(join(folder, platform));
    execFileSync('tar', ['-xzf', template, '-C', join(folder, platform)]);
  }
  return folder;
}

test.each([
  ['20.19.0', 'https://kovira.example/Kovira', /^.*Node\.js 22.*\n$/],
  ['22.12.0', '', /^Set VITE_SERVER.*\n$/],
  ['22.12.0', 'http://kovira.example/Kovira', /^Set VITE_SERVER.*\n$/],
])('on Node.js %s with the server "%s", npm run phone stops with one line', (node, VITE_SERVER, line) => {
  expect(npmRunPhone(node, { VITE_SERVER })).toEqual({ status: 1, said: expect.stringMatching(line) });
});

test('a project gets the plugins of the usage reports once it has its Firebase file', () => {
  const cwd = generate('android', 'ios');
  // In place of the build and of Capacitor's own commands.
  mkdirSync(join(cwd, 'bin'));
  for (const command of ['npm', 'npx'])
    writeFileSync(join(cwd, 'bin', command), '#!/bin/sh\n', { mode: 0o755 });
  for (const file of ['package.json', 'package-lock.json', 'scripts/phone/cannotStart.html'])
    cpSync(file, join(cwd, file));
  mkdirSync(join(cwd, 'dist/phone'), { recursive: true });

  const env = { VITE_SERVER: 'https://kovira.example', PATH: `${join(cwd, 'bin')}:${process.env.PATH}` };
  function run(VITE_USAGE_REPORTS: string) {
    const { status, said } = npmRunPhone('22.12.0', { ...env, VITE_USAGE_REPORTS }, cwd);
    const config = JSON.parse(readFileSync(join(cwd, 'capacitor.config.json'), 'utf8'));
    const reporting = (['android', 'ios'] as const).filter((platform) =>
      /firebase\/(analytics|crashlytics|performance)/.test(config[platform].includePlugins),
    );
    return { status, reporting, missing: said.match(/google-services\.json|GoogleService-Info\.plist/g) };
  }
  const all = ['google-services.json', 'GoogleService-Info.plist'];
  expect(run('on')).toEqual({ status: 0, reporting: [], missing: all });

  writeFileSync(join(cwd, 'android/app/google-services.json'), '{}');
  // It lies in the folder, but Xcode doesn't know it.
  writeFileSync(join(cwd, 'ios/App/App/GoogleService-Info.plist'), '');
  expect(run('on')).toEqual({ status: 0, reporting: ['android'], missing: ['GoogleService-Info.plist'] });

  const project = join(cwd, 'ios/App/App.xcodeproj/project.pbxproj');
  const resource = '/* GoogleService-Info.plist in Resources */';
  writeFileSync(project, readFileSync(project, 'utf8').replace('files = (', `$&\n\t\t\t\tF1 ${resource},`));
  expect(run('on')).toEqual({ status: 0, reporting: ['android', 'ios'], missing: null });
  expect(run('')).toEqual({ status: 0, reporting: [], missing: null });
});

test.each([
  {
    platform: 'android' as const,
    expected: {
      'app/src/main/AndroidManifest.xml':
        /FINE_LOCATION.*READ_CONTACTS.*RECORD_AUDIO.*"whatsapp".*<\/manifest>\s*$/s,
      'app/src/main/res/values/styles.xml':
        /windowBackground">@color\/kovira.*SplashScreenBackground">@color\/kovira.*<color name="kovira">/s,
      'app/build.gradle': /versionName "7\.1\.0"/,
      'build.gradle': /google-services/,
    },
    forReports: {
      'app/src/main/AndroidManifest.xml':
        /adid_collection_enabled" android:value="false" \/>\s*<\/application>/,
      'app/build.gradle': /google-services'.*\napply plugin: 'com\.google\.firebase\.crashlytics'\n$/s,
      'build.gradle': /dependencies {[^}]*firebase-crashlytics-gradle:/,
    },
  },
  {
    platform: 'ios' as const,
    expected: {
      'App/App/Info.plist':
        /NSContactsUsage.*NSCameraUsage.*whatsapp<\/string><\/array>\s*<\/dict>\s*<\/plist>/s,
      'App/App/AppDelegate.swift':
        /object: token\)\s*}\s.*userInfo: message\)\s*done\(.newData\)\s*}\s*}\s*$/s,
      'App/App.xcodeproj/project.pbxproj': /^(?!.*DEPLOYMENT_TARGET = 15).*MARKETING_VERSION = 7\.1\.0;/s,
    },
    forReports: { 'App/App.xcodeproj/project.pbxproj': /(-ObjC";\s*MARKETING_VERSION.*){2}/s },
  },
])(
  'the $platform template is completed once, and what the usage reports add goes with them',
  ({ platform, expected, forReports }) => {
    const cwd = generate(platform);
    function run(sendsReports: boolean): Record<string, string> {
      const module = pathToFileURL(`scripts/phone/${platform}.mjs`);
      const script = `import('${module}').then((it) => it.complete('7.1.0', ${sendsReports}))`;
      execFileSync(process.execPath, ['-e', script], { cwd });
      const files = Object.keys(expected).map((file) => [
        file,
        readFileSync(join(cwd, platform, file), 'utf8'),
      ]);
      return Object.fromEntries(files);
    }
    const matching = (patterns: object) =>
      Object.fromEntries(
        Object.entries(patterns).map(([file, pattern]) => [file, expect.stringMatching(pattern)]),
      );
    const first = run(false);
    expect(first).toEqual(matching(expected));
    expect(run(false)).toEqual(first);
    const reporting = run(true);
    expect(reporting).toMatchObject(matching(forReports));
    expect(run(true)).toEqual(reporting);
    expect(run(false)).toEqual(first);
  },
);
