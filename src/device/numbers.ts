/**
 * Checks the contact numbers of a business, separated by commas. While they are typed a number may still be too
 * short; once they are saved each has to be complete, and there has to be one.
 */
export function ValidateMultipleContactNos(text: string, moment: 'typing' | 'saving'): boolean {
  const numbers = text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);
  if (moment === 'typing')
    return numbers.every((number) => number.length <= fullLength(number) + roomForCountryCode(number));
  return (
    numbers.length > 0 &&
    numbers.every((number) => !number.startsWith('+') && number.length === fullLength(number))
  );
}

/**
 * Removes India's country code from the complete numbers among these. Until then it stays, since "9198765432" may be a
 * number of its own.
 */
export function withoutCountryCode(numbers: string): string {
  return numbers.replace(/(?<=^|,)\+?91-?(?=(\d-?){10}(,|$))|(?<!^|,)\+/g, '');
}

/** How much longer a number may be meanwhile. A foreign one keeps its "+", so that it is refused and not cut. */
export function roomForCountryCode(number: string): number {
  if (number.startsWith('+')) return '+91'.length;
  return number.startsWith('91') ? '91'.length : 0;
}

/** Ten digits, for mobile and landline numbers alike, and one more for a leading 0. */
function fullLength(number: string): number {
  return number.startsWith('0') ? 11 : 10;
}
