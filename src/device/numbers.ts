/**
 * India's country code before a complete mobile number. An incomplete one keeps it, since "9198765432" may be a number
 * of its own.
 */
export const COUNTRY_CODE = /(?<=^|, ?)(\+|00?)?91-?(?=[6-9](-?\d){9}(,|$))/g;

/**
 * Checks the contact numbers of a business, separated by commas. While they are typed a number may still be too
 * short, or longer by a country code; once they are saved each has to be complete, and there has to be one.
 */
export function ValidateMultipleContactNos(text: string, moment: 'typing' | 'saving'): boolean {
  const numbers = text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);
  if (moment === 'typing')
    return numbers.every((number) => number.length <= fullLength(number) || /^(\+|00|0?91)/.test(number));
  return (
    numbers.length > 0 &&
    numbers.every((number) => /^0?[1-9][^+ ]*$/.test(number) && number.length === fullLength(number))
  );
}

/** Ten digits, for mobile and landline numbers alike, and one more for a leading 0. */
function fullLength(number: string): number {
  return number.startsWith('0') ? 11 : 10;
}
