/** The plugins and methods that the installed app has, read from the plugins' own native sources. */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

export type NativeSystem = 'android' | 'ios';

/** As the native side announces a plugin to the page. */
interface PluginHeader {
  name: string;
  methods: { name: string; rtype?: 'promise' }[];
}

const SOURCES = {
  android: {
    plugin: /@CapacitorPlugin\(\s*name = "(\w+)"/,
    method: /@PluginMethod\b[^{]*?(?:void|fun) (\w+)\(/g,
  },
  ios: { plugin: /jsName = "(\w+)"/, method: /\(name: "(\w+)", returnType:/g },
};

/** What every plugin has from its base class. */
const INHERITED = ['checkPermissions', 'requestPermissions'];

const manifestOf = (folder: string) => JSON.parse(readFileSync(join(folder, 'package.json'), 'utf8'));

export function pluginHeaders(system: NativeSystem): PluginHeader[] {
  const { plugin, method } = SOURCES[system];
  return nativeSources(system).flatMap((source) => {
    const name = plugin.exec(source)?.[1];
    if (!name) return [];
    const own = [...source.matchAll(method)].map((match) => match[1] ?? '');
    const methods = [...own, ...INHERITED].map((one) => ({ name: one, rtype: 'promise' as const }));
    return { name, methods: [{ name: 'addListener' }, ...methods] };
  });
}

function nativeSources(system: NativeSystem): string[] {
  return Object.keys(manifestOf('.').devDependencies)
    .map((name) => join('node_modules', name))
    .filter((folder) => manifestOf(folder).capacitor?.[system])
    .flatMap((folder) =>
      readdirSync(join(folder, system), { recursive: true, encoding: 'utf8' })
        .filter((file) => /Plugin\.(java|kt|swift)$/.test(file))
        .map((file) => readFileSync(join(folder, system, file), 'utf8')),
    );
}
