/** What the forms of a business address share: the place with its street box, and the contact numbers. */
import { number, string } from '../../api/replies.ts';
import { check, clearProblem, type TextField } from '../../core/forms.ts';
import { m_arrLocationsMsgs, m_arrUserToProfMsgs } from '../../core/messages/account.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { latest } from '../../core/signals.ts';
import { phone } from '../../core/state.ts';
import { ValidateMultipleContactNos } from '../../device/numbers.ts';
import { type TypingRule, typing } from '../../device/typingRules.ts';
import type { View } from '../../shell/view.ts';
import { placeSummary } from '../geocoding/address.ts';
import { choosePlace, type Place, type PlaceAsker, type Way } from '../places.ts';

/** Unknown coordinates are 0. */
export type BusinessPlace = Omit<Place, 'street' | 'address'>;

/** A place from the fields of a server row, which has its coordinates as texts, or from the map. */
export function readPlace(row: Partial<Record<keyof BusinessPlace, unknown>>): BusinessPlace {
  return {
    area: string.read(row.area),
    city: string.read(row.city),
    state: string.read(row.state),
    pincode: string.read(row.pincode),
    latitude: number.read(row.latitude),
    longitude: number.read(row.longitude),
  };
}

export function hasPoint({ latitude, longitude }: BusinessPlace): boolean {
  return latitude !== 0 && longitude !== 0;
}

/** Fills the box with each new place's street. A place without one empties it, unless the user has typed there. */
export function bindStreet(box: TextField): (street: string) => void {
  let filled = box.value;
  return (street) => {
    if (street || box.value === filled) box.value = street;
    filled = street;
  };
}

export interface PlaceField {
  /** The saved place, until the user chooses another. */
  readonly place: BusinessPlace;
  /** How the user chose it; undefined while it is the saved one. */
  readonly way: Way | undefined;
  /** False when nothing was chosen, which changes nothing. */
  choose(way: Way): Promise<boolean>;
  /** Asks for a place unless it is known. With a fixed place there may be no way to choose one, so it passes. */
  require(isKnown: boolean): boolean;
}

interface PlaceFieldOptions {
  asker: PlaceAsker;
  saved?: BusinessPlace;
  street: HTMLTextAreaElement;
  /** The button at which a missing place is reported. */
  button: HTMLElement;
  draw(place: BusinessPlace): void;
}

export function bindPlaceField(view: View, options: PlaceFieldOptions): PlaceField {
  const { asker, saved = readPlace({}), street, button, draw } = options;
  const nextSignal = latest(view);
  const fillStreet = bindStreet(street);
  const field = {
    place: saved,
    way: undefined as Way | undefined,
    async choose(way: Way) {
      clearProblem(button);
      const around = hasPoint(field.place) ? field.place : undefined;
      const chosen = await choosePlace(way, asker, nextSignal(), around);
      if (!chosen) return false;
      // A place without names erases none of the address.
      if (placeSummary(chosen)) {
        fillStreet(chosen.street);
        field.place = readPlace(chosen);
      } else {
        const { latitude, longitude } = chosen;
        field.place = { ...field.place, latitude, longitude };
      }
      field.way = way;
      draw(field.place);
      return true;
    },
    require: (isKnown: boolean) =>
      check(button, isKnown || phone.fixedPlace !== undefined, m_arrMsgs.msgChooseLctn),
  };
  draw(saved);
  return field;
}

export const contactNumbersRule: TypingRule = {
  ...typing.contactNumbers,
  message:
    'Only the following characters are allowed in the Contact Number Numeric(0-9), Special Characters , ',
  check: { ...typing.contactNumbers.check, isToast: true },
  longest: 255,
};

export function checkContactNumbers(field: HTMLInputElement): boolean {
  const numbers = field.value.trim();
  return (
    check(field, numbers !== '', m_arrLocationsMsgs.msgEntrnumber) &&
    check(field, ValidateMultipleContactNos(numbers, 'saving'), m_arrUserToProfMsgs.msgValidIndianMobileNo)
  );
}
