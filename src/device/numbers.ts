/**
 * Checks the contact numbers of a business, separated by commas. While they are typed a number may still be too
 * short; once they are saved each has to be complete, and there has to be one.
 */
export function ValidateMultipleContactNos(text: string, moment: 'typing' | 'saving'): boolean {
  const numbers = text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean);
  if (moment === 'typing') return numbers.every((number) => number.length <= fullLength(number));
  return numbers.length > 0 && numbers.every((number) => number.length === fullLength(number));
}

/** Ten digits, for mobile and landline numbers alike, and one more for a leading 0. */
function fullLength(number: string): number {
  return number.startsWith('0') ? 11 : 10;
}
