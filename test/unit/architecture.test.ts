import { readdirSync, readFileSync } from 'node:fs';
import { dirname, join, relative } from 'node:path';
import { describe, expect, test } from 'vitest';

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
  test('run one way through the folders', () => {
    const upwards = files.flatMap((file) =>
      (imports.get(file) ?? [])
        .filter((target) => {
          if (folder(file) === 'api') return folder(target) !== 'api';
          return (
            LAYERS.indexOf(folder(target)) > LAYERS.indexOf(folder(file)) && LAYERS.includes(folder(file))
          );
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
