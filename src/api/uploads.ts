/** Uploads: one file in a multipart POST to `Index.aspx`, whose query names the kind of upload and the user. */

/** A kind of upload, described once for the app and for the local server. */
export interface Upload<Field extends string = string> {
  readonly mode: string;
  /** The query's fields after `Mode`, `UId` and `LID`, in the order in which they are sent. */
  readonly fields: readonly Field[];
  readonly media: 'picture' | 'audio';
  /** Whether only a reply of "1" means that the file is stored. Otherwise every reply does, unless it says "0". */
  readonly isConfirmed: boolean;
}

function upload<const Field extends string = never>(
  mode: string,
  fields: Field[],
  { media = 'picture', isConfirmed = true }: Partial<Pick<Upload, 'media' | 'isConfirmed'>> = {},
): Upload<Field> {
  return { mode, fields, media, isConfirmed };
}

export const ProfilePictureUpload = upload('1', []);
export const LocationPictureUpload = upload('2', ['LFileImagePath']);
export const ClientPictureUpload = upload('3', ['ClientFileImagePath'], { isConfirmed: false });
export const WallPictureUpload = upload('4', ['BlogFileImagePath'], { isConfirmed: false });
/** `strData` is JSON that has passed through `escapeText`. */
export const PostPictureUpload = upload('5', ['QorAdFileImagePath', 'strData', 'POSTID'], {
  isConfirmed: false,
});
export const ScheduledAudioNotification = upload(
  'UploadRcrdFile',
  [
    'strMediaNotification',
    'nNotificationLen',
    'nNoOfNotifications',
    'strSendDate',
    'nSelContact',
    'strPatientDate',
    'nIsReferred',
    'strAdditionalMobiles',
    'strToDate',
  ],
  { media: 'audio' },
);

/** Joins the parts of the plain-text reply: "1" and the stored path with a backslash, or "0" and a reason. */
export const REPLY_SEPARATOR = { picture: '$ZNSEP$', audio: '$MEDSEP$' } as const;

export const MEGABYTE = 1_048_576;

/** Each signature is matched against the file's first bytes, read as Latin-1. */
const FORMATS = {
  picture: [
    { type: 'image/jpeg', extension: '.jpg', signature: /^\xff\xd8\xff/ },
    { type: 'image/png', extension: '.png', signature: /^\x89PNG\r\n/ },
  ],
  audio: [
    { type: 'audio/webm', extension: '.webm', signature: /^.E\xdf\xa3/ },
    { type: 'audio/ogg', extension: '.ogg', signature: /^OggS/ },
    { type: 'audio/mp4', extension: '.m4a', signature: /^.{4}ftyp/s },
    { type: 'audio/mpeg', extension: '.mp3', signature: /^(ID3|\xff[\xe0-\xfb])/ },
  ],
};

export interface Format {
  readonly type: string;
  readonly extension: string;
}

/** A file's format by its content, whatever its name says; undefined for one that isn't accepted. */
export async function formatOf(file: Blob, media: Upload['media']): Promise<Format | undefined> {
  const start = String.fromCharCode(...new Uint8Array(await file.slice(0, 8).arrayBuffer()));
  return FORMATS[media].find(({ signature }) => signature.test(start));
}
