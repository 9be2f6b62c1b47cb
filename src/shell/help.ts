/**
 * Help panels. A screen's lines stand in its header, where `mount` puts the help button:
 *
 *     <template data-help="divPCHelp"><p><b>Name:</b> Opens the professional's full profile.</p></template>
 */
import { html, show, tap } from '../core/markup.ts';
import './help.css';

/** Shows the panel under the visible header, or hides it. */
export function HelpFunction(panelId: string): void {
  // The visible screen comes first in the document.
  const lines = document.querySelector<HTMLTemplateElement>(`[data-help="${panelId}"]`);
  const header = lines?.closest('header');
  if (!lines || !header) return;
  if (header.nextElementSibling?.id === panelId) {
    closeHelp(header);
    header.querySelector<HTMLElement>('.help-button')?.focus();
  } else {
    openHelp(header, panelId, lines);
  }
}

function openHelp(header: Element, panelId: string, lines: HTMLTemplateElement): void {
  const panel = Object.assign(document.createElement('aside'), {
    id: panelId,
    className: 'help',
    tabIndex: -1,
  });
  panel.ariaLabel = 'Help';
  show(
    panel,
    html`<button type="button" class="icon-button" aria-label="Close help" ${tap('HelpFunction', panelId)}><i class="icon" data-icon="close"></i></button>`,
  );
  panel.append(lines.content.cloneNode(true));
  header.after(panel);
  header.querySelector('.help-button')?.setAttribute('aria-expanded', 'true');
  // The header is sticky, so the panel's place may have scrolled away.
  window.scrollTo(0, 0);
  panel.focus({ preventScroll: true });
}

/** Closes a header's panel, if it is open. */
export function closeHelp(header: Element): void {
  const button = header.querySelector('.help-button[aria-expanded="true"]');
  if (!button) return;
  button.ariaExpanded = 'false';
  header.nextElementSibling?.remove();
}
