import { Camera, CameraErrorCode, type MediaResult } from '@capacitor/camera';
import type { PictureSource, ReadPicture } from '../phone.ts';
import { codeOf } from './bridge.ts';

/** Spares the web view a photo at the camera's full size. The gallery ignores these options. */
const SIZE = { quality: 85, targetWidth: 2048, targetHeight: 2048 };

const CANCELLED: unknown[] = [CameraErrorCode.TakePhotoCancelled, CameraErrorCode.ChooseMediaCancelled];

export async function choosePicture(source: PictureSource): Promise<ReadPicture | 'refused' | undefined> {
  try {
    const picture =
      source === 'camera' ? await Camera.takePhoto(SIZE) : (await Camera.chooseFromGallery({})).results[0];
    return picture && (() => fileOf(picture));
  } catch (failure) {
    if (CANCELLED.includes(codeOf(failure))) return undefined;
    if (codeOf(failure) === CameraErrorCode.CameraPermissionDenied) return 'refused';
    throw failure;
  }
}

/** The web view serves the phone's files under the app's own origin. */
async function fileOf({ webPath }: MediaResult): Promise<File> {
  const response = webPath ? await fetch(webPath) : undefined;
  if (!webPath || !response?.ok) throw new Error('The picture could not be read.');
  const content = await response.blob();
  return new File([content], webPath.slice(webPath.lastIndexOf('/') + 1), { type: content.type });
}
