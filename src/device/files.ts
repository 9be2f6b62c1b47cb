/** The app's own files on the phone. Only the Android app has them; elsewhere every request fails. */
import { phone } from '../core/state.ts';
import type { FileStore } from '../platform/phone.ts';
import { within } from './within.ts';

const REQUEST_LIMIT = 30_000;

export const m_strRcrdFileName = 'RecordedAudioFile.mp3';

/** The only files that the app may delete. */
const m_arrJsnFileNames = [m_strRcrdFileName];

/** Requests run one at a time, in order. None rejects: a failure gives undefined or false. */
export const ManageFileSystem = {
  /** An empty file counts as missing. */
  async read(folder: string, name: string): Promise<Blob | undefined> {
    const content = await request(folder, (store) => store.read(`${folder}/${name}`));
    return content?.size ? content : undefined;
  },

  write(folder: string, name: string, content: Blob): Promise<boolean> {
    return change(folder, async (store) => {
      await store.createFolder(folder);
      await store.write(`${folder}/${name}`, content);
    });
  },

  async delete(folder: string, name: string): Promise<boolean> {
    return m_arrJsnFileNames.includes(name) && change(folder, (store) => store.delete(`${folder}/${name}`));
  },

  /** Returns the folder's URL, also when it existed already. */
  createFolder: (folder: string) => request(folder, (store) => store.createFolder(folder)),
};

async function change(folder: string, work: (store: FileStore) => Promise<void>): Promise<boolean> {
  return (await request(folder, (store) => work(store).then(() => true))) ?? false;
}

let lastRequest: Promise<unknown> = Promise.resolve();

async function request<T>(folder: string, work: (store: FileStore) => Promise<T>): Promise<T | undefined> {
  const store = phone.device?.files;
  if (!store || folder.split('/').some((level) => !level.trim())) return undefined;
  const run = async () => work(store);
  const result = lastRequest.then(() => within(REQUEST_LIMIT, run()));
  lastRequest = result;
  return result;
}
