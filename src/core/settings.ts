/** What differs from one installation to the next: fixed by the build, or by the server that serves the page. */
interface Settings {
  /** The application server with its virtual directory. Desktop mode always asks the page's own server. */
  server: string;
  /** Further servers that an address stored on the phone may point the app at. */
  otherServers: readonly string[];
  mapsScript: string;
  mapsKey: string;
  supportPhone: string;
  supportEmail: string;
  /** The product's public site. */
  webAddress: string;
  /** The embed address of the product video. */
  videoAddress: string;
  playStoreId: string;
  appStoreId: string;
}

const built: Settings = {
  server: import.meta.env.VITE_SERVER ?? 'https://localhost/Kovira',
  otherServers: import.meta.env.VITE_OTHER_SERVERS?.split(/\s+/).filter(Boolean) ?? [],
  mapsScript: import.meta.env.VITE_MAPS_SCRIPT ?? '',
  mapsKey: import.meta.env.VITE_MAPS_KEY ?? '',
  supportPhone: import.meta.env.VITE_SUPPORT_PHONE ?? '',
  supportEmail: import.meta.env.VITE_SUPPORT_EMAIL ?? '',
  webAddress: import.meta.env.VITE_WEB_ADDRESS ?? '',
  videoAddress: import.meta.env.VITE_VIDEO_ADDRESS ?? '',
  playStoreId: import.meta.env.VITE_PLAY_STORE_ID ?? '',
  appStoreId: import.meta.env.VITE_APP_STORE_ID ?? '',
};

const served = servedSettings();

export const settings: Settings = {
  ...built,
  ...served,
  // The local server's support contacts are only examples, for a build that has none.
  supportPhone: built.supportPhone || served.supportPhone || '',
  supportEmail: built.supportEmail || served.supportEmail || '',
};
// The server that served the page gives its directory alone.
settings.server = new URL(settings.server, document.baseURI).href;

function servedSettings(): Partial<Settings> {
  const tag = document.querySelector<HTMLMetaElement>('meta[name="kovira-settings"]');
  return tag ? JSON.parse(tag.content) : {};
}
