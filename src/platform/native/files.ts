import { Directory, Filesystem } from '@capacitor/filesystem';
import { dataUrlOf } from '../dataUrl.ts';
import type { FileStore } from '../phone.ts';

const directory = Directory.Data;

/** Files cross the bridge as Base64. */
async function encode(content: Blob): Promise<string> {
  const url = await dataUrlOf(content);
  // The media type can hold a comma too.
  return content.size ? url.slice(url.lastIndexOf(',') + 1) : '';
}

export const fileStore: FileStore = {
  async read(path) {
    const { data } = await Filesystem.readFile({ path, directory });
    return new Blob([Uint8Array.from(atob(data as string), (byte) => byte.charCodeAt(0))]);
  },
  async write(path, content) {
    await Filesystem.writeFile({ path, directory, data: await encode(content) });
  },
  delete: (path) => Filesystem.deleteFile({ path, directory }),
  async createFolder(path) {
    // This also rejects when the folder exists, so `stat` decides.
    await Filesystem.mkdir({ path, directory, recursive: true }).catch(() => {});
    return (await Filesystem.stat({ path, directory })).uri;
  },
};

/** Writes a file where other apps can be given access to it, and returns its URL. */
export async function writeToCache(file: File): Promise<string> {
  const data = await encode(file);
  return (await Filesystem.writeFile({ path: file.name, directory: Directory.Cache, data })).uri;
}
