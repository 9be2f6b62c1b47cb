/** The selected clients, as chips. */
import { SendTo } from '../../api/clientMessages.ts';
import type { ClientRow } from '../../api/clients.ts';
import { html, type Markup, show, tapFor } from '../../core/markup.ts';
import { openOver } from '../../shell/screens.ts';

const tap = tapFor<{ Clients_RemoveListItem(index: number): void }>();

export class Recipients {
  readonly #strip: HTMLElement;
  #clients: ClientRow[] = [];

  constructor(strip: HTMLElement) {
    this.#strip = strip;
  }

  /** Opens the client picker. The chips stay as they are if it is left with back. */
  async pick(): Promise<void> {
    const picked = await openOver('MContacts.htm', { selected: this.#clients.map(({ ID }) => ID) });
    if (!picked) return;
    this.#show(picked);
    this.#strip.firstElementChild?.scrollIntoView({ block: 'nearest' });
  }

  remove(index: number): void {
    this.#show(this.#clients.toSpliced(index, 1));
  }

  clear(): void {
    this.#show([]);
  }

  /** The request's fields. Undefined when the message is not for all clients and none is selected. */
  fields(isForAll: boolean): { nSelContact: SendTo; strAdditionalMobiles: string } | undefined {
    if (isForAll) return { nSelContact: SendTo.AllClients, strAdditionalMobiles: '' };
    if (this.#clients.length === 0) return undefined;
    const mobiles = this.#clients.map(({ MN }) => MN);
    return { nSelContact: SendTo.SelectedClients, strAdditionalMobiles: mobiles.join(',') };
  }

  #show(clients: ClientRow[]): void {
    this.#clients = clients;
    show(this.#strip, html`${clients.map(chip)}`);
  }
}

function chip({ DN, MN }: ClientRow, index: number): Markup {
  const name = DN || MN;
  return html`<span class="item chip"
    >${name}<button class="icon-button remove-item" ${tap('Clients_RemoveListItem', index)} aria-label="Remove ${name}">
      <i class="icon" data-icon="close"></i></button
  ></span>`;
}
