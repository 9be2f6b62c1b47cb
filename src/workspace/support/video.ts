/** The product video, in the player of the site that the settings name. */
import '../../screens/MKVVideo.css';
import { html, show } from '../../core/markup.ts';
import { settings } from '../../core/settings.ts';
import markup from '../../screens/MKVVideo.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';

const PLAYER_OPTIONS = { rel: '0', controls: '1', autohide: '1', playsinline: '1', showinfo: '0' };

export const video: Screen = { markup, open };

function open(view: View): Behaviour {
  if (!settings.videoAddress) return {};
  const address = new URL(settings.videoAddress, document.baseURI);
  for (const [name, value] of Object.entries(PLAYER_OPTIONS)) address.searchParams.set(name, value);
  // The sandbox keeps the other site from navigating the app away.
  show(
    view.find('#divVideo'),
    html`<iframe title="Video player" src="${address.href}" sandbox="allow-scripts allow-same-origin"></iframe>`,
  );
  return {};
}
