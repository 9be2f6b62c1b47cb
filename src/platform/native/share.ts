import { AppLauncher } from '@capacitor/app-launcher';
import { Share } from '@capacitor/share';
import type { WhatsApp } from '../phone.ts';
import { writeToCache } from './files.ts';

export async function share(text: string, files: File[]): Promise<void> {
  const urls = await Promise.all(files.map(writeToCache));
  await Share.share({ text: text || undefined, files: urls }).catch((failure: Error) => {
    if (failure.message !== 'Share canceled') throw failure;
  });
}

export const whatsApp: WhatsApp = {
  isInstalled: async () => (await AppLauncher.canOpenUrl({ url: 'whatsapp://send' })).value,
  // No plugin hands a picture with a text straight to WhatsApp, so the user picks it in the share sheet.
  share: (text, picture) => share(text, [picture]),
};
