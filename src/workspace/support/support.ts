/** How and when to reach support, and what support will ask: the app's version and its server. */
import '../../screens/MSupport.css';
import { GetAllSupportFunctions } from '../../account/otherServer.ts';
import { html, type Markup, show } from '../../core/markup.ts';
import { settings } from '../../core/settings.ts';
import { isApp } from '../../core/state.ts';
import { dialAddress, mailAddress, mailText } from '../../core/text.ts';
import { GetMobAppVersionName } from '../../device/appVersion.ts';
import markup from '../../screens/MSupport.htm?raw';
import type { Behaviour, Screen, View } from '../../shell/view.ts';

export const support: Screen = { markup, open };

function open(view: View): Behaviour {
  const { supportPhone, supportEmail } = settings;
  show(
    view.find('#divSupportContacts'),
    html`${supportPhone && contactRow('phone', 'Mobile:', supportPhone, dialAddress(supportPhone))}
      ${supportEmail && contactRow('mail', 'Email:', mailText(supportEmail), mailAddress(supportEmail))}`,
  );
  view.find('#divAppInfo').hidden = !isApp();
  GetAllSupportFunctions(view);
  return {
    async start() {
      view.find('#lblAppVersion').textContent = await GetMobAppVersionName();
    },
  };
}

function contactRow(icon: string, label: string, value: string | Markup, address: string): Markup {
  return html`<a class="row" href="${address}">
    <span class="mark"><i class="icon" data-icon="${icon}"></i></span><span>${label} <b>${value}</b></span>
  </a>`;
}
