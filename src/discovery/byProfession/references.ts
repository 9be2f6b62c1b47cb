/** "Professionals with References": by profession, the user's contacts and the professionals whom each recommends. */
import '../../screens/MToviConnects.css';
import {
  type ContactPreferredProRow,
  type ContactProCountRow,
  GetUserCntctsProCount,
  GetUserCntsPrfrdPros,
} from '../../api/references.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { callServer } from '../../core/server.ts';
import { GetMobileLink } from '../../core/text.ts';
import { cmn_ContactsCall } from '../../device/contacts.ts';
import { PrepareDefaultImage } from '../../device/pictures/addresses.ts';
import markup from '../../screens/MToviConnects.htm?raw';
import { SEARCH_HOME } from '../../shell/navigation.ts';
import { callgetstrFCMTokenNo } from '../../shell/pushToken.ts';
import { showpage } from '../../shell/screens.ts';
import { ServerContent } from '../../shell/serverContent.ts';
import type { Behaviour, Screen, View } from '../../shell/view.ts';
import { PrepareSelfDescText } from '../aboutText.ts';
import { type FeaturedProfession, PROFESSIONS, professionMark } from './professions.ts';

/** A delay that lets the screen's other requests go first. */
const FETCHED_AFTER = 500;

/**
 * The markup is built by functions outside `open`, while the handlers inside it need the view.
 * This type keeps both to the same names and arguments.
 */
type Taps = {
  toggleGroup(professionId: number): void;
  GetSubUserInfo(contactId: number, professionId: number): Promise<void>;
};
const tap = tapFor<Taps>();

export const references: Screen = { markup, open };

function open(view: View): Behaviour {
  const contacts = new ServerContent(view.find('#divPCLanding'), view, {
    load: async (signal) => (await callServer(GetUserCntctsProCount, {}, { signal }))?.contacts,
    draw(rows) {
      // Read before the new markup replaces the old, so that a reload leaves the open group open.
      // Contacts inside it are drawn shut with empty lists again, so their next tap fetches anew.
      const open = view.findAll('.group [aria-expanded=true]')[0]?.id;
      return html`<ul class="rows">${PROFESSIONS.map((profession) => group(profession, rows, open))}</ul>`;
    },
  });
  // With no rows, each profession gets the total 0, as in "Doctors (0)", so the groups stand there
  // before the first reply.
  contacts.show([]);

  /** A contact's list is fetched at the first tap, and again while it has no rows. */
  async function GetSubUserInfo(UCUserId: number, ProfessionType: number): Promise<void> {
    // Has to match the id that `contactRow` builds from `I` and `T`. Contact 40 in profession 7
    // gives `div_40_7`, whose list lies in `div_40_7_Content`.
    const id = `div_${UCUserId}_${ProfessionType}`;
    const list = view.find(`[id="${id}_Content"] ul`);
    if (list.childElementCount === 0) {
      const reply = await callServer(
        GetUserCntsPrfrdPros,
        { UCUserId, ProfessionType },
        { signal: view.signal, tellsFailure: true },
      );
      // Only the tapped profession's rows count. A missing reply becomes an empty list and ends
      // the same way as a reply without matches.
      const rows = reply?.professionals.filter(({ PT }) => PT === ProfessionType) ?? [];
      // Returns before `toggle`, so the section stays shut instead of opening on nothing, and the
      // list stays empty for another try.
      if (rows.length === 0) return;
      show(list, html`${rows.map(recommendedRow)}`);
    }
    // Comes after the list is filled, so the section opens with its rows in place.
    toggle(id, '.contact');
  }

  /** Slides one section open or shut, and closes the others of its kind at once. */
  function toggle(id: string, kind: '.group' | '.contact'): void {
    for (const button of view.findAll(`${kind} [aria-expanded]`)) {
      const isTapped = button.id === id;
      // The tapped button flips: "false" becomes "true", and a second tap makes it "false" again.
      // For the others `isTapped` is false, so they end up "false" whatever they were. At most one
      // section of a kind is therefore open.
      button.ariaExpanded = String(isTapped && button.ariaExpanded === 'false');
      // Only the tapped section keeps the class, which is why the others close without the slide.
      button.classList.toggle('slides', isTapped);
    }
  }

  const taps: Taps = { toggleGroup: (id) => toggle(`group_${id}`, '.group'), GetSubUserInfo };
  return {
    start() {
      // This first real load replaces the empty groups. It isn't part of the promise that `start`
      // returns, which follows the contacts call alone.
      setTimeout(contacts.reload, FETCHED_AFTER);
      callgetstrFCMTokenNo();
      return cmn_ContactsCall();
    },
    taps,
    back: () => showpage(SEARCH_HOME),
  };
}

/** The button that opens the section `id`, followed by its sign. */
function opener(id: string, opens: Markup, label: Markup, isOpen = false): Markup {
  // `aria-controls` and the id in `section` both add `_Content` to the same id. `GetSubUserInfo`
  // relies on that ending too, so the three change together.
  return html`<button class="row" id="${id}" aria-expanded="${String(isOpen)}" aria-controls="${id}_Content" ${opens}>${label}<span class="toggle-sign" aria-hidden="true"></span></button>`;
}

/**
 * Contacts call this without rows. The empty `ul` is what `GetSubUserInfo` later recognises as not
 * yet fetched.
 */
function section(id: string, rows: Markup[] = []): Markup {
  return html`<div class="section" id="${id}_Content"><ul>${rows}</ul></div>`;
}

function avatar(path: string): Markup {
  return html`<img class="avatar" src="${PrepareDefaultImage(path)}" alt="" loading="lazy">`;
}

/** A profession with the contacts who recommend somebody in it, and how many they recommend in all. */
function group(profession: FeaturedProfession, rows: ContactProCountRow[], open?: string): Markup {
  const id = `group_${profession.id}`;
  const contacts = rows.filter(({ T }) => T === profession.id);
  // Sums the contacts' own counts: two contacts with a `C` of 2 and 3 show as 5 beside the
  // profession, though only two rows follow.
  const total = contacts.reduce((sum, { C }) => sum + C, 0);
  const label = html`${professionMark(profession)}<span>${profession.label} (${total})</span>`;
  return html`<li><h2 class="group">${opener(id, tap('toggleGroup', profession.id), label, id === open)}</h2>${section(id, contacts.map(contactRow))}</li>`;
}

function contactRow({ I, T, N, C, CN, IU }: ContactProCountRow): Markup {
  const id = `div_${I}_${T}`;
  const label = html`${avatar(IU)}<span class="person">${N} (${C})</span>`;
  // The phone link stands beside the button, not in its label, since a link may not be nested in a
  // button. A contact without a number gets none.
  return html`<li><div class="contact">${opener(id, tap('GetSubUserInfo', I, T), label)}${CN && GetMobileLink(CN)}</div>${section(id)}</li>`;
}

function recommendedRow({ PUI, PUN, PT, TT, SD, IU }: ContactPreferredProRow): Markup {
  // This handler isn't among the taps that `open` returns. The arguments follow the parameters of
  // `GetFullProfessionalDetails` in `card/card.ts`: user, profession, listing.
  const opensCard = tap('GetFullProfessionalDetails', PUI, PT, TT);
  return html`<li><button class="row professional" ${opensCard}>${avatar(IU)}<span><b class="person">${PUN}</b> <span class="soft">${PrepareSelfDescText(SD)}</span></span><i class="icon" data-icon="next"></i></button></li>`;
}
