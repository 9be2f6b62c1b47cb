/*
 * Keeps files as blobs under their full path, beside a set of the folders that exist. A folder has
 * to be created before a file is written into it, and reading or deleting an unknown path rejects.
 * Writes and deletions are reported to the callback from the constructor.
 */
import type { FileStore } from '../src/platform/phone.ts';

/** The phone's file store, in memory: it outlives the app, but not the simulator's page. */
export class SimulatedFiles implements FileStore {
  readonly #files = new Map<string, Blob>();
  readonly #folders = new Set<string>();
  readonly #report: (what: string, path: string) => void;

  constructor(report: (what: string, path: string) => void) {
    this.#report = report;
  }

  async read(path: string): Promise<Blob> {
    const content = this.#files.get(path);
    if (!content) throw new Error(`There is no file ${path}.`);
    return content;
  }

  async write(path: string, content: Blob): Promise<void> {
    // The folder is everything before the last slash: "a/b/c.jpg" needs "a/b". An existing file is
    // replaced.
    const folder = path.slice(0, path.lastIndexOf('/'));
    if (!this.#folders.has(folder)) throw new Error(`There is no folder ${folder}.`);
    // Like a real file system, this drops the media type.
    this.#files.set(path, new Blob([content]));
    this.#report('Saved file', path);
  }

  async delete(path: string): Promise<void> {
    if (!this.#files.delete(path)) throw new Error(`There is no file ${path}.`);
    this.#report('Deleted file', path);
  }

  async createFolder(path: string): Promise<string> {
    const levels = path.split('/');
    // Adds the parents too: "a/b" adds "a" and then "a/b". Repeating it changes nothing.
    for (let depth = 1; depth <= levels.length; depth++) this.#folders.add(levels.slice(0, depth).join('/'));
    return `file:///${path}`;
  }

  erase(): void {
    this.#files.clear();
    this.#folders.clear();
  }
}
