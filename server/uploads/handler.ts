/** How a subsystem takes one kind of upload. Its `uploads` is a list of these. */
import type { Upload } from '../../src/api/uploads.ts';
import type { Call } from '../method.ts';
import { type ReceivedFile, storeReserved } from './files.ts';

export interface UploadHandler<Field extends string = string> {
  readonly upload: Upload<Field>;
  /**
   * Checks that what the fields name is the caller's, stores the file with `storeFile` and returns its path; undefined
   * refuses it. Login, size and format are checked already. The fields are texts from outside, empty when left out.
   */
  receive(file: ReceivedFile, fields: Record<Field, string>, call: Call): string | undefined;
}

export function handleUpload<Field extends string>(
  upload: Upload<Field>,
  receive: UploadHandler<Field>['receive'],
): UploadHandler {
  return { upload, receive };
}

/** The whole handler of an upload whose field holds a path from `reservePath`. */
export function handleReservedUpload<Field extends string>(
  upload: Upload<Field>,
  pathField: NoInfer<Field>,
): UploadHandler {
  return handleUpload(upload, (file, { [pathField]: path }, call) =>
    storeReserved(call, upload, path, file) ? path : undefined,
  );
}
