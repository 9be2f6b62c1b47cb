/** "Professionals with References": by profession, the user's contacts and the professionals whom each recommends. */
import '../../screens/MToviConnects.css';
import { Listing } from '../../api/discovery.ts';
import {
  type ContactPreferredProRow,
  type ContactProCountRow,
  GetUserCntctsProCount,
  GetUserCntsPrfrdPros,
} from '../../api/references.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { acceptedRows, callServer, rowsIn } from '../../core/server.ts';
import { GetMobileLink, trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { cmn_ContactsCall } from '../../device/contacts.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import markup from '../../screens/MToviConnects.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { callgetstrFCMTokenNo } from '../../shell/pushToken.ts';
import { showpage } from '../../shell/screens.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { PrepareSelfDescText } from '../aboutText.ts';
import { type FeaturedProfession, PROFESSIONS, professionMark } from './professions.ts';

/** A delay that lets the screen's other requests go first. */
const FETCHED_AFTER = 500;

type Taps = {
  toggleGroup(professionId: number): void;
  GetSubUserInfo(contactId: number, professionId: number): Promise<void>;
};
const tap = tapFor<Taps>();

export const references: Screen = { markup, open };

function open(view: View): Behaviour {
  show(view.find('#divPCLanding'), html`${PROFESSIONS.map(group)}`);

  async function GetTotalProfsnlUserInfo(): Promise<void> {
    const reply = await callServer(GetUserCntctsProCount, {}, { signal: view.signal });
    if (reply?.[0] !== '1') return;
    const rows = rowsIn(reply[1]);
    for (const { id } of PROFESSIONS) {
      const contacts = rows.filter(({ T }) => numberOf(T) === id);
      view.find(`#group_${id} .count`).textContent =
        `${contacts.reduce((sum, { C }) => sum + numberOf(C), 0)}`;
      show(view.find(`#group_${id}_Content ul`), html`${contacts.map(contactRow)}`);
    }
  }

  /** A contact's list is fetched at the first tap, and again while it has no rows. */
  async function GetSubUserInfo(UCUserId: number, ProfessionType: number): Promise<void> {
    const id = `div_${UCUserId}_${ProfessionType}`;
    const list = view.find(`[id="${id}_Content"] ul`);
    if (list.childElementCount === 0) {
      const reply = await callServer(
        GetUserCntsPrfrdPros,
        { UCUserId, ProfessionType },
        { signal: view.signal },
      );
      const rows = acceptedRows(reply).filter(({ PT }) => numberOf(PT) === ProfessionType);
      if (rows.length === 0) return;
      show(list, html`${rows.map(recommendedRow)}`);
    }
    toggle(id, '.contact');
  }

  /** Slides one section open or shut, and closes the others of its kind at once. */
  function toggle(id: string, kind: '.group' | '.contact'): void {
    for (const button of view.findAll(`${kind} [aria-expanded]`)) {
      const isTapped = button.id === id;
      button.ariaExpanded = String(isTapped && button.ariaExpanded === 'false');
      button.classList.toggle('slides', isTapped);
    }
  }

  const taps: Taps = { toggleGroup: (id) => toggle(`group_${id}`, '.group'), GetSubUserInfo };
  return {
    start() {
      setTimeout(GetTotalProfsnlUserInfo, FETCHED_AFTER);
      callgetstrFCMTokenNo();
      return cmn_ContactsCall();
    },
    taps,
    back: () => showpage(SEARCH_HOME),
  };
}

/** The button that opens the section `id`, followed by its sign. */
function opener(id: string, opens: Markup, label: Markup): Markup {
  return html`<button class="row" id="${id}" aria-expanded="false" aria-controls="${id}_Content" ${opens}>${label}<span class="toggle-sign" aria-hidden="true"></span></button>`;
}

function section(id: string): Markup {
  return html`<div class="section" id="${id}_Content"><ul></ul></div>`;
}

function avatar(path: unknown): Markup {
  return html`<img class="avatar" src="${PrepareDefaultImage(path)}" alt="" loading="lazy">`;
}

function group(profession: FeaturedProfession): Markup {
  const id = `group_${profession.id}`;
  const label = html`${professionMark(profession)}<span>${profession.label} (<span class="count">0</span>)</span>`;
  return html`<li><h2 class="group">${opener(id, tap('toggleGroup', profession.id), label)}</h2>${section(id)}</li>`;
}

function contactRow({ I, T, N, C, CN, IU }: ContactProCountRow): Markup {
  const id = `div_${numberOf(I)}_${numberOf(T)}`;
  const label = html`${avatar(IU)}<span>${trimmed(N)} (${numberOf(C)})</span>`;
  const button = opener(id, tap('GetSubUserInfo', numberOf(I), numberOf(T)), label);
  return html`<li><div class="contact">${button}${trimmed(CN) && GetMobileLink(trimmed(CN))}</div>${section(id)}</li>`;
}

function recommendedRow({ PUI, PUN, PT, TT, SD, IU }: ContactPreferredProRow): Markup {
  const opensCard = tap('GetFullProfessionalDetails', PUI, PT, TT || Listing.listedOnly);
  return html`<li><button class="row professional" ${opensCard}>${avatar(IU)}<span><b>${trimmed(PUN)}</b> <span class="soft">${PrepareSelfDescText(SD)}</span></span><i class="icon" data-icon="next"></i></button></li>`;
}
