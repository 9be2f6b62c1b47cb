/** What Kovira offers to individuals and to professionals. */
import '../../screens/MProfBenefits.css';
import markup from '../../screens/MProfBenefits.htm?raw';
import { openInstead } from '../../shell/navigation.ts';
import type { Screen } from '../../shell/view.ts';

export const benefits: Screen = {
  markup,
  open: () => ({ taps: { Proceed: () => openInstead('MEditProfile.htm') } }),
};
