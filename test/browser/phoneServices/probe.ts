/** Takes the place of the app's script, so that a test can call the phone's services under the real security policy. */
import { FindEnvironment } from '../../../src/core/environment.ts';
import { html, show } from '../../../src/core/markup.ts';
import { settings } from '../../../src/core/settings.ts';
import { runOn } from '../../../src/core/state.ts';
import * as recording from '../../../src/device/recording.ts';
import * as sharing from '../../../src/device/sharing.ts';
import { openSmsComposer } from '../../../src/device/sms.ts';
import { markerMap } from '../../../src/places/markerMap.ts';
import type { Phone } from '../../../src/platform/phone.ts';

runOn((window.frameElement as unknown as { phone: Phone }).phone);
FindEnvironment();

/** A card, 300 pixels wide, that starts with a row of pictures of 100 by 100. */
function showCard(pictures: string[]): HTMLElement {
  const card = document.createElement('div');
  card.style.width = '300px';
  const images = pictures.map(
    (address) => html`<img src="${address}" width="100" height="100" alt="Missing">`,
  );
  show(card, html`${images}<h2>${'Dr. <b>Ravi</b> & ₹450'}</h2><i class="icon" data-icon="star"></i>`);
  for (const image of card.querySelectorAll('img'))
    image.style.cssText = 'display: inline; vertical-align: top';
  document.body.prepend(card);
  return card;
}

const probe = {
  ...recording,
  ...sharing,
  openSmsComposer,
  markerMap,
  settings,
  showCard,
  violations: [] as string[],
};
document.addEventListener('securitypolicyviolation', ({ violatedDirective, blockedURI }) =>
  probe.violations.push(`${violatedDirective} ${blockedURI}`),
);

declare global {
  interface Window {
    probe: typeof probe;
  }
}
window.probe = probe;
