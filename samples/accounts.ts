/** Sign in with one of these numbers; the code comes to the simulated phone and the terminal. */
export const SAMPLE_ACCOUNTS = {
  /** A plain user with friends, favourites and unread notices. */
  user: { mobile: '9000000001', name: 'Ananya Rao', area: 'Malkajgiri' },
  /** A professional with three business locations; the second has 14 pictures. */
  doctor: { mobile: '9000000002', name: 'Dr. Ravi Shankar' },
  /** A professional whom nobody recommends yet. */
  tailor: { mobile: '9000000003', name: 'Salma Begum' },
  /** Somebody who signed up but gave neither a name nor a place. */
  newcomer: { mobile: '9000000004', name: '' },
} as const;
