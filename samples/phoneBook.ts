import type { PhoneContact } from '../src/platform/phone.ts';

/** Those among them who have an Indian mobile number use Kovira. */
const acquaintances: PhoneContact[] = [
  { name: 'Aarti Deshpande', numbers: ['98490 11203'] },
  { name: 'Arjun Rao', numbers: ['+91 98490 11217', '040 2770 1234'] },
  { name: 'Bhavana Reddy', numbers: ['9849011231'] },
  { name: 'Dad', numbers: ['+91-98490-11245'] },
  { name: 'Dr. Meera Nair', numbers: ['098490 11259'] },
  { name: 'Farhan Ali', numbers: ['98490 11273', '98490 11274'] },
  { name: 'Imran (electrician)', numbers: ['+919849011287'] },
  { name: 'Kavya Iyer', numbers: ['98490 11301'] },
  { name: 'Landlord', numbers: ['040 2784 5566'] },
  { name: 'Lakshmi Prasad', numbers: ['9849011315'] },
  { name: 'Nikhil Joshi', numbers: ['98490-11329'] },
  { name: 'Pooja O’Neill', numbers: ['+44 20 7946 0018'] },
  { name: 'Sandeep Kumar', numbers: ['98490 11343'] },
  { name: 'Zoya Khan', numbers: [] },
];

/** They can be invited, or listed as professionals. */
const notOnKovira: PhoneContact[] = [
  { name: 'Deepa Menon', numbers: ['98490 11501'] },
  { name: 'Gopal (carpenter)', numbers: ['+91 98490 11502'] },
  { name: 'Harini Varma', numbers: ['9849011503'] },
  { name: 'Joseph D’Souza', numbers: ['098490 11504'] },
  { name: 'Ramesh (plumber)', numbers: ['98490 11505'] },
  { name: 'Swathi yoga class', numbers: ['98490-11506'] },
  { name: 'Venkat Uncle', numbers: ['98490 11507'] },
];

/** The phone's contacts, with numbers written as people write them. */
export const phoneBook = [...acquaintances, ...notOnKovira];

export const contactsOnKovira = () => withMobile(acquaintances);
export const contactsNotOnKovira = () => withMobile(notOnKovira);

/** The contacts who have an Indian mobile number, by its ten digits. */
function withMobile(contacts: PhoneContact[]): { name: string; mobile: string }[] {
  return contacts.flatMap(({ name, numbers }) => {
    const digits = numbers.map((number) => number.replace(/\D/g, '').slice(-10));
    const mobile = digits.find((number) => /^[6-9]\d{9}$/.test(number));
    return mobile ? [{ name, mobile }] : [];
  });
}
