/** The selected clients, as chips. Each chip carries its client's row, so the chips are the whole selection. */
import { SendTo } from '../../api/clientMessages.ts';
import type { ClientRow } from '../../api/clients.ts';
import { escapeText, unescapeText } from '../../api/envelope.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { trimmed } from '../../core/text.ts';
import { numberOf } from '../../core/values.ts';
import { openOver } from '../../shell/screens.ts';

const tap = tapFor<{ Clients_RemoveListItem(id: number): void }>();

export class Recipients {
  readonly #strip: HTMLElement;

  constructor(strip: HTMLElement) {
    this.#strip = strip;
  }

  /** Opens the client picker. The chips stay as they are if it is left with back. */
  async pick(): Promise<void> {
    const selected = this.#clients().map(({ ID }) => numberOf(ID));
    const picked = await openOver('MContacts.htm', { selected });
    if (!picked) return;
    show(this.#strip, html`${picked.map(chip)}`);
    this.#strip.firstElementChild?.scrollIntoView({ block: 'nearest' });
  }

  remove(id: number): void {
    const chip = this.#strip.children.namedItem(String(id));
    (chip?.nextElementSibling ?? chip?.previousElementSibling)?.querySelector('button')?.focus();
    chip?.remove();
  }

  clear(): void {
    this.#strip.replaceChildren();
  }

  /** The request's fields. Undefined when the message is not for all clients and none is selected. */
  fields(isForAll: boolean): { nSelContact: SendTo; strAdditionalMobiles: string } | undefined {
    if (isForAll) return { nSelContact: SendTo.AllClients, strAdditionalMobiles: '' };
    const mobiles = this.#clients().map(({ MN }) => trimmed(MN));
    if (mobiles.length === 0) return undefined;
    return { nSelContact: SendTo.SelectedClients, strAdditionalMobiles: mobiles.join(',') };
  }

  #clients(): ClientRow[] {
    const chips = this.#strip.querySelectorAll<HTMLElement>('.item');
    return [...chips].map(({ dataset }) => JSON.parse(unescapeText(dataset.obj ?? '')));
  }
}

function chip(client: ClientRow): Markup {
  const id = numberOf(client.ID);
  const name = trimmed(client.DN) || trimmed(client.MN);
  return html`<span id="${id}" name="${id}" class="item chip" data-obj="${escapeText(JSON.stringify(client))}"
    >${name}<button class="icon-button remove-item" ${tap('Clients_RemoveListItem', id)} aria-label="Remove ${name}">
      <i class="icon" data-icon="close"></i></button
  ></span>`;
}
