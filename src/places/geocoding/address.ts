/** Reads the maps service's answer for a point: an ordered list of addresses, the most exact one first. */
import type { GeocoderResult } from '../../core/maps.ts';
import { joined } from '../../core/text.ts';

export interface Address {
  /** Area, city and state as the service writes them, a leading blank included; empty when it names none. */
  area: string;
  city: string;
  state: string;
  /** The address without the names above. */
  street: string;
  /** The address without its pincode. */
  address: string;
  pincode: string;
}

export function readAddress(results: GeocoderResult[]): Address {
  const pincode = pincodeOf(results);
  // Joined anew, so that no gap stays where the pincode was.
  const whole = joined(...(results[0]?.formatted_address ?? '').replaceAll(`${pincode},`, ',').split(', '));
  const named = results.map((result) => result.formatted_address.split(',')).find(isAreaAddress);
  const { parts, address } = named
    ? { parts: named, address: whole }
    : (fromComponents(results[0]) ?? { parts: [], address: whole });
  return {
    area: parts[0] ?? '',
    city: parts[1] ?? '',
    state: fnCmnIsPinCodeExist(parts[2] ?? ''),
    street: streetOf(address, parts),
    address,
    pincode,
  };
}

/** Area, city, state with pincode, country. */
const isAreaAddress = (parts: string[]) => parts.length === 4;

/** The last pincode in the results, which belongs to the least specific address that has one. */
function pincodeOf(results: GeocoderResult[]): string {
  const components = results.flatMap((result) => result.address_components);
  return components.findLast(({ types }) => types.includes('postal_code'))?.short_name ?? '';
}

/** Fallback when no result has the four-part form: takes area, city and state from the components by position. */
function fromComponents(
  result: GeocoderResult | undefined,
): { parts: string[]; address: string } | undefined {
  const names = result?.address_components.map((component) => component.long_name) ?? [];
  if (names.length < 4) return undefined;
  const area = names[names.length > 5 ? 2 : 0] ?? '';
  return { parts: [area, names.at(-4) ?? '', names.at(-3) ?? ''], address: names.slice(0, -5).join(', ') };
}

/** Drops whole parts only: a road may be named after its area. A pincode may follow the state in either text, or stand alone. */
function streetOf(address: string, names: string[]): string {
  const parts = address.split(', ').filter((part) => !/^\d{6}$/.test(part));
  const nameIn = (part: string) => part.replace(/ \d{6}$/, '').trim();
  for (const name of names.map(nameIn)) {
    const at = parts.findLastIndex((part) => nameIn(part) === name);
    if (at >= 0) parts.splice(at, 1);
  }
  return parts.join(' ');
}

/** A state's text without the pincode that may follow the name. */
function fnCmnIsPinCodeExist(state: string): string {
  const lastWord = state.slice(state.lastIndexOf(' ') + 1);
  return /^\d+$/.test(lastWord) ? state.slice(0, -lastWord.length).trim() : state;
}

/** Area, city and state in one line. */
export function placeSummary({ area, city, state }: Pick<Address, 'area' | 'city' | 'state'>): string {
  return joined(area, city, state);
}

/** "17.452, 78.502": the text of a map link. The decimals are cut, not rounded. */
export function coordinatesText(
  ...coordinates: [latitude: string | number, longitude: string | number]
): string {
  return coordinates.map((coordinate) => String(coordinate).replace(/(\.\d{3}).*/, '$1')).join(', ');
}
