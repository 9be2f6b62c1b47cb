/** Everything that differs between the categories of posts. Their names and pictures come from the server. */
import { Category, LONGEST_POST } from '../api/classifieds.ts';
import { m_arrQorAdMsgs as msgs } from '../core/messages/classifieds.ts';
import { classifieds } from './state.ts';

/** A group of fields of a form, with its checks, its request fields and its prefill. */
export type SectionName =
  | 'text'
  | 'place'
  | 'venue'
  | 'pictures'
  | 'price'
  | 'propertyPrice'
  | 'availability'
  | 'rent'
  | 'contacts'
  | 'requiredContacts'
  | 'eventDates'
  | 'employer'
  | 'jobTerms';

/** A value that the detail and the shared picture show. */
export type FactName =
  | 'place'
  | 'venue'
  | 'price'
  | 'priceWithUnit'
  | 'numbers'
  | 'availability'
  | 'eventTime'
  | 'company'
  | 'jobTitle'
  | 'qualification'
  | 'experience'
  | 'salary'
  | 'jobContact';

export interface CategoryDefinition {
  /** The form between its title and its audience, from top to bottom. */
  readonly sections: readonly SectionName[];
  /** Each `missing` is the message for a field left empty. A text without one is optional. */
  readonly title: { readonly hint: string; readonly missing: string };
  readonly text: { readonly label?: string; readonly hint?: string; readonly missing?: string };
  readonly place: { readonly caption: string; readonly button: string; readonly missing: string };
  /** The label of the widest audience, where it differs. */
  readonly everyone?: string;
  /** The toast after a save. */
  readonly posted: string;
  /** The rows of the detail and the shared picture, by their labels. */
  readonly facts: Readonly<Record<string, FactName>>;
}

const AD_TITLE = 'Enter a catchy title for your ad';
const POST_TITLE = 'Enter the title of your post';
const PROPERTY_PLACE = { caption: 'Location of Property', button: 'Select Property Location' };

export const CATEGORIES: Readonly<Record<Category, CategoryDefinition>> = {
  [Category.promoteYourBusiness]: {
    sections: ['text', 'place', 'pictures'],
    title: { hint: 'Enter the title of the promotion', missing: msgs.msgEnterPYBTitle },
    text: {
      hint: `Type your promotional message here (Maximum ${LONGEST_POST} characters)`,
      missing: msgs.msgEntrAQMsgtxt,
    },
    place: {
      caption: 'Location of your Business',
      button: 'Select the Business Location',
      missing: msgs.msgSlectPYBLctn,
    },
    posted: msgs.msgSuccPYBSave,
    facts: { 'Business Location': 'place' },
  },
  [Category.sellOnline]: {
    sections: ['text', 'price', 'pictures', 'contacts', 'place'],
    title: { hint: AD_TITLE, missing: msgs.msgEnterSOTitle },
    text: {
      hint: 'Type the details of the product/service that you are selling',
      missing: msgs.msgEntrMsgtxt,
    },
    place: { caption: 'Your Location', button: 'Select Your Location', missing: msgs.msgSlectSOLctn },
    posted: msgs.msgSuccSOSave,
    facts: { Location: 'place', Price: 'price', 'Contact No.': 'numbers' },
  },
  [Category.realEstateSales]: {
    sections: ['place', 'propertyPrice', 'pictures', 'requiredContacts', 'text'],
    title: { hint: AD_TITLE, missing: msgs.msgEnterRESTitle },
    text: { hint: 'Type a description of the property that you are selling' },
    place: { ...PROPERTY_PLACE, missing: msgs.msgSlectRESLctn },
    posted: msgs.msgSuccRESSave,
    facts: { 'Property Location': 'place', Price: 'priceWithUnit', 'Contact No.': 'numbers' },
  },
  [Category.propertyRentals]: {
    sections: ['place', 'availability', 'rent', 'pictures', 'requiredContacts', 'text'],
    title: { hint: AD_TITLE, missing: msgs.msgEnterPRTitle },
    text: { hint: 'Type a description of the property that you are renting' },
    place: { ...PROPERTY_PLACE, missing: msgs.msgSlectPRLctn },
    posted: msgs.msgSuccPRSave,
    facts: {
      'Property Location': 'place',
      Availability: 'availability',
      Price: 'priceWithUnit',
      'Contact No.': 'numbers',
    },
  },
  [Category.askAQuestion]: {
    sections: ['text', 'place', 'pictures'],
    title: { hint: 'Enter the title of your question', missing: msgs.msgEnterAQTitle },
    text: { hint: 'Type the details of your question', missing: msgs.msgEntrMsgtxt },
    place: { caption: 'Your Location', button: 'Select Location', missing: msgs.msgSlectAQLctn },
    posted: msgs.msgSuccAQSave,
    facts: {},
  },
  [Category.events]: {
    sections: ['eventDates', 'venue', 'text', 'pictures'],
    title: { hint: 'Title of the Event', missing: msgs.msgEnterPETitle },
    text: { hint: 'Type the details of the event' },
    place: { caption: 'Event Venue', button: 'Select Event Location', missing: msgs.msgSlectPELctn },
    posted: msgs.msgSuccPESave,
    facts: { 'Event Time': 'eventTime', 'Event Location': 'venue' },
  },
  [Category.listAJob]: {
    sections: ['employer', 'place', 'jobTerms', 'text'],
    title: { hint: POST_TITLE, missing: msgs.msgEnterLJTitle },
    text: { label: 'Job Description' },
    place: { caption: 'Location of the Job', button: 'Select Job Location', missing: msgs.msgSlectLJLctn },
    posted: msgs.msgSuccLJSave,
    facts: {
      'Company Name': 'company',
      'Job Title': 'jobTitle',
      'Job Location': 'place',
      Qualification: 'qualification',
      Experience: 'experience',
      'Salary Range': 'salary',
      Contact: 'jobContact',
    },
  },
  [Category.otherPosts]: {
    sections: ['text', 'place', 'pictures'],
    title: { hint: POST_TITLE, missing: msgs.msgEnterOPTitle },
    text: { hint: 'Type your message here' },
    place: { caption: 'Selected Location', button: 'Select Location', missing: msgs.msgSlectOPLctn },
    everyone: 'All Kovira users',
    posted: msgs.msgSuccOPSave,
    facts: {},
  },
};

/** The category that the server's master gives this name; undefined for a name outside the eight. */
export function categoryNamed(name: string): Category | undefined {
  const rows = classifieds.m_strArrCategories.filter(({ CN }) => CN === name);
  return Object.values(Category).find((category) => rows.some(({ CI }) => CI === category));
}
