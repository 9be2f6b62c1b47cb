import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { describe, expect, test } from 'vitest';
import '../../src/app/index.ts';
import '../../src/app/intro.ts';
import { operationNamed } from '../../src/core/operations.ts';
import { loaderOf } from '../../src/shell/screens.ts';

const LAYERS = [
  'platform',
  'core',
  'shell',
  'device',
  'places',
  'account',
  'discovery',
  'reviews',
  'connections',
  'notifications',
  'workspace',
  'classifieds',
  'app',
  'main.ts',
];

const files = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter((file) =>
  file.endsWith('.ts'),
);
const imports = new Map(files.map((file) => [file, importsOf(file)]));

function importsOf(file: string): string[] {
  const code = readFileSync(join('src', file), 'utf8');
  const paths = [...code.matchAll(/(?:from|import)\s*\(?\s*'(\.[^']+\.ts)'/g)].map((match) => match[1] ?? '');
  return paths.map((path) => relative('src', join('src', dirname(file), path)));
}

const folder = (file: string) => file.split('/')[0] ?? '';

describe('imports', () => {
  test('stay in folders whose place in the order is known', () => {
    const known = [...LAYERS, 'api'];
    expect(files.filter((file) => !known.includes(folder(file)))).toEqual([]);
  });

  test('run one way through the folders', () => {
    const upwards = files.flatMap((file) =>
      (imports.get(file) ?? [])
        .filter((target) => {
          if (folder(file) === 'api') return folder(target) !== 'api';
          return LAYERS.indexOf(folder(target)) > LAYERS.indexOf(folder(file));
        })
        .map((target) => `${file} imports ${target}`),
    );
    expect(upwards).toEqual([]);
  });

  test('have no circles', () => {
    const circles: string[] = [];
    const done = new Set<string>();
    const visit = (file: string, path: string[]) => {
      if (path.includes(file)) circles.push([...path.slice(path.indexOf(file)), file].join(' > '));
      if (path.includes(file) || done.has(file)) return;
      for (const target of imports.get(file) ?? []) visit(target, [...path, file]);
      done.add(file);
    };
    for (const file of files) visit(file, []);
    expect(circles).toEqual([]);
  });
});

test('only one file turns text into elements', () => {
  const writers = files.filter((file) =>
    /innerHTML|outerHTML|insertAdjacentHTML|createContextualFragment|document\.write/.test(
      readFileSync(join('src', file), 'utf8'),
    ),
  );
  expect(writers).toEqual(['core/markup.ts']);
});

describe('names in markup', () => {
  const read = (file: string) => readFileSync(join('src', file), 'utf8').replace(/\/\*\*.*?\*\//gs, '');
  const fragments = readdirSync('src/screens').filter((file) => file.endsWith('.htm'));
  const sources = [
    ...files,
    ...fragments.map((file) => `screens/${file}`),
    '../index.html',
    'shell/popups.htm',
  ];
  const namesIn = (file: string, pattern: RegExp) =>
    [...read(file).matchAll(pattern)].map((match) => match[1] ?? '');

  /** A screen's own taps stand in its sub-folder, or in its module and what that imports from its folder. */
  function codeOf(source: string): string {
    const owners = files.filter(
      (file) =>
        file === source || imports.get(file)?.includes(source) || read(file).includes(`/${source}?raw`),
    );
    const isNear = (owner: string, file: string) =>
      folder(file) === folder(owner) &&
      (file === owner ||
        imports.get(owner)?.includes(file) ||
        file.startsWith(`${dirname(owner).replace(/^\w+$/, '?')}/`));
    return files
      .filter((file) => owners.some((owner) => isNear(owner, file)))
      .map((file) => read(file).replace(/^import .*?;$/gms, ''))
      .join('\n');
  }

  function isKnown(lookUp: (name: string) => unknown, name: string): boolean {
    try {
      return Boolean(lookUp(name));
    } catch {
      return false;
    }
  }

  test('every tap is an operation, or one of its screen’s own', () => {
    const unknown = sources.flatMap((source) =>
      namesIn(source, /(?:data-tap="|\btap\(')(\w+)/g)
        .filter((name) => !isKnown(operationNamed, name))
        // As a property or method of an object; a mere call of a function by that name doesn't count.
        .filter((name) => !new RegExp(`[{,]\\s*(async )?${name}( *[:,}]|\\(.*{$)`, 'm').test(codeOf(source)))
        .map((name) => `${source}: ${name}`),
    );
    expect(unknown).toEqual([]);
  });

  test('every page is a screen', () => {
    const pages = sources.flatMap((source) => namesIn(source, /data-args='[^']*"([^"]+\.htm)"/g));
    expect(pages.length).toBeGreaterThan(0);
    expect(pages.filter((page) => !isKnown(loaderOf, page))).toEqual([]);
  });
});

test('a widget’s CSS rules all start at a class, never at an id or a tag', () => {
  const sheets = readdirSync('src', { recursive: true, encoding: 'utf8' }).filter(
    (file) => file.endsWith('.css') && !['styles', 'screens'].includes(folder(file)),
  );
  const strays = sheets.flatMap((file) =>
    (readFileSync(join('src', file), 'utf8').match(/^(?!html:has\(\.)[#a-z].*/gm) ?? []).map(
      (rule) => `${file}: ${rule}`,
    ),
  );
  expect(strays).toEqual([]);
});
