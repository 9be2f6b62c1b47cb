/** Sends a picture or a recording to the server. */
import { REPLY_SEPARATOR, type Upload } from '../../api/uploads.ts';
import { underMark } from '../../core/attempts.ts';
import { ManageLoadingProgress } from '../../core/busy.ts';
import { ZNAlert } from '../../core/dialogs.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { post, sessionEnded } from '../../core/server.ts';
import { ValidateLoginTrkId, ValidateSession, watchLogin } from '../../core/session.ts';
import { core } from '../../core/state.ts';
import { renewPictureAddresses } from './addresses.ts';

export const msgTransferFailed = 'Oops! Could not upload file. Please select another file from Gallery.';

/** An upload is given up after this time plus what its file takes on a slow line (160 kbit/s). */
const BASE_TIMEOUT = 30_000;
const BYTES_PER_MILLISECOND = 20;

export interface UploadOptions {
  /** Aborting it removes the busy overlay. The upload goes on, since what it belongs to is saved already. */
  signal?: AbortSignal;
  /** Shown when the server refuses the file. */
  refusedText?: string;
}

/**
 * Uploads a file under the busy overlay and gives its path on the server; null if it wasn't stored, which the user was
 * told. Like `callServer`, it throws once the login has ended or changed.
 */
export async function UploadFile<Field extends string>(
  upload: Upload<Field>,
  file: File,
  fields: Record<NoInfer<Field>, string | number>,
  { signal, refusedText = m_arrMsgs.msgFailedToUploadImg }: UploadOptions = {},
): Promise<{ path: string } | null> {
  if (!ValidateLoginTrkId()) throw sessionEnded();
  const loginChanged = watchLogin();
  const body = new FormData();
  body.append('UploadFile', file);
  const timeout = BASE_TIMEOUT + file.size / BYTES_PER_MILLISECOND;
  const address = uploadAddress(upload, fields);
  const send = () =>
    underMark(address, file, async (mark) => {
      const { text } = await post(`${address}&attempt=${mark}`, { body, timeout });
      return text ?? null;
    });
  const text = await ManageLoadingProgress(send, signal);

  const [status, detail = ''] = text?.split(REPLY_SEPARATOR[upload.media]) ?? [];
  if (loginChanged() || !ValidateSession(detail)) throw sessionEnded();
  const isStored = upload.isConfirmed ? status === '1' : text !== null && status !== '0';
  if (!isStored) {
    ZNAlert(text === null ? msgTransferFailed : refusedText);
    return null;
  }
  if (upload.media === 'picture') renewPictureAddresses();
  return { path: detail.split('\\', 2).join('/') };
}

function uploadAddress<Field extends string>(
  upload: Upload<Field>,
  fields: Record<Field, string | number>,
): string {
  const own = upload.fields.map((name) => `&${name}=${queryValue(fields[name])}`).join('');
  return `/Index.aspx?Mode=${upload.mode}&UId=${core.m_strUserId}&LID=${core.m_nLoginTrkId}${own}`;
}

/** Slashes, colons and commas stay as they are; what would end or change the value doesn't. */
function queryValue(value: string | number): string {
  return encodeURI(String(value)).replace(/[&#+]/g, encodeURIComponent);
}
