import type { PhoneContact } from './phone.ts';

const NAMES = [
  'Mr. Anand',
  'Ms. Bhavya',
  'Mr. Charan',
  'Ms. Deepika',
  'Mr. Farid',
  'Ms. Geetha',
  'Mr. Harish',
  'Ms. Jyothi',
  'Mr. Kiran',
  'Ms. Leela',
];

/** The phone book of desktop mode. The last entry is a friend of the sample accounts. */
export const SAMPLE_CONTACTS: PhoneContact[] = [
  ...NAMES.map((name, at) => ({ name, numbers: [String(9849011401 + at)] })),
  { name: 'Mr. Nikhil', numbers: ['9849011329'] },
];
