/** A notice's text is markup that other people may have written. It is read, and only the known parts are rebuilt. */
import { html, Markup, show, tap } from '../../core/markup.ts';

const INVISIBLE = /<!--.*?(?:-->|$)|<(script|style)\b.*?(?:<\/\1>|$)/gis;
const TAG_OR_BRACKET = /<(\/?[a-z]\w*)\b([^<>]*)>|</gi;
const KNOWN_TAG = /^\/?(?:br|b|strong|i|em|a)$/i;
const LINK_ATTRIBUTE = /\s(?:href|data-post|data-profile)=(?:"[^"]*"|'[^']*'|[^\s"']+)/gi;

/** Keeps text, line breaks, bold, italic, web links and the links to a post or a profile. */
export function noticeText(message: string): Markup {
  // A template's content is inert: it runs no script and loads nothing.
  const template = document.createElement('template');
  show(template, new Markup(withKnownTagsOnly(message)));
  return contentOf(template.content);
}

/** The browser reports a handler or a style to the security policy on parsing it, even in a template. */
function withKnownTagsOnly(text: string): string {
  return text.replace(INVISIBLE, '').replace(TAG_OR_BRACKET, (_tag, name?: string, attributes = '') => {
    if (!name) return '&lt;';
    return KNOWN_TAG.test(name) ? `<${name}${attributes.match(LINK_ATTRIBUTE)?.join('') ?? ''}>` : '';
  });
}

function contentOf(parent: Node): Markup {
  return html`${[...parent.childNodes].map(rebuilt)}`;
}

function rebuilt(node: Node): Markup {
  switch (node.nodeName.toLowerCase()) {
    case '#text':
      return html`${node.textContent}`;
    case 'br':
      return html`<br>`;
    case 'b':
    case 'strong':
      return html`<b>${contentOf(node)}</b>`;
    case 'i':
    case 'em':
      return html`<i>${contentOf(node)}</i>`;
    case 'a':
      return link(node as Element);
    default:
      return contentOf(node);
  }
}

function link(anchor: Element): Markup {
  const action = actionOf(anchor);
  const label = anchor.textContent.trim();
  return action && label ? html`<button class="link" ${action}>${label}</button>` : contentOf(anchor);
}

function actionOf(anchor: Element): Markup | undefined {
  const [post = '', profile = '', address = ''] = ['data-post', 'data-profile', 'href'].map((name) =>
    anchor.getAttribute(name)?.trim(),
  );
  if (isId(post)) return tap('OnPostClickInNtfScreen', post);
  if (isId(profile)) return tap('GetFullProfessionalDetails', Number(profile));
  return /^https?:\/\/\S+$/i.test(address) ? tap('openWebLink', address) : undefined;
}

function isId(text: string): boolean {
  return /^[1-9]\d{0,14}$/.test(text);
}
