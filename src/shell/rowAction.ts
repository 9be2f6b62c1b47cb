import { html, type Markup } from '../core/markup.ts';

/** A small button in a `.card-foot`, such as "Edit" or "Delete". `action` is its tap. */
export function rowAction(icon: string, label: string, action: Markup): Markup {
  return html`<button type="button" class="plain row-action" ${action}><i class="icon" data-icon="${icon}"></i>${label}</button>`;
}
