/** Links that the phone's own apps handle, described as those apps would read them. */
interface Link {
  receiver: string;
  detail: string;
}

/** Undefined for a link that none of them handles. */
export function describeLink(address: string): Link | undefined {
  const [scheme = '', rest = ''] = address.split(/:(.*)/s);
  switch (scheme.toLowerCase()) {
    case 'tel':
      return { receiver: 'Call', detail: rest };
    case 'mailto':
      return { receiver: 'E-mail', detail: rest };
    case 'sms':
      return { receiver: 'Text message', detail: describeSms(rest) };
    case 'geo':
    case 'maps':
      return { receiver: 'Map', detail: address };
    default:
      return undefined;
  }
}

/** As in a real composer, an unencoded "&" or "#" ends the text. */
function describeSms(link: string): string {
  const [, numbers = '', query = ''] = /^([^?&#]*)[?&]?([^#]*)/.exec(link) ?? [];
  return `to ${numbers.replaceAll(';', ', ')}\n${new URLSearchParams(query).get('body') ?? ''}`;
}
