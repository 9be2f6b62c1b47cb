/** The form of a new or an edited post. The table of categories says which sections it has. */
import './form.css';
import { type ClassifiedPostRow, ManagePostAQuestionMessage, PostAction } from '../../api/classifieds.ts';
import { showPlus } from '../../api/envelope.ts';
import { whileDisabled } from '../../core/busy.ts';
import { isConfirmed, ZNAlert } from '../../core/dialogs.ts';
import { m_arrQorAdMsgs as msgs } from '../../core/messages/classifieds.ts';
import { m_arrMsgs } from '../../core/messages/common.ts';
import { save } from '../../core/server.ts';
import markup from '../../screens/MQRForm.htm?raw';
import type { Behaviour } from '../../shell/view.ts';
import { CATEGORIES, categoryNamed, type SectionName } from '../categories.ts';
import type { Frame } from '../frame.ts';
import { classifieds } from '../state.ts';
import type { ClassifiedPostRecord, Form, Section } from './section.ts';
import { contacts } from './sections/contacts.ts';
import { availability, eventDates } from './sections/dates.ts';
import { employer, jobTerms } from './sections/job.ts';
import { audience, text, title } from './sections/message.ts';
import { pictures } from './sections/pictures.ts';
import { place, venue } from './sections/place.ts';
import { price, propertyPrice, rent } from './sections/prices.ts';

/**
 * Typed by `SectionName`, so a name added to the categories does not compile until it has a
 * builder here.
 */
const SECTIONS: Record<SectionName, (form: Form) => Section> = {
  text,
  place,
  venue,
  pictures,
  price,
  propertyPrice,
  availability,
  rent,
  contacts,
  // The same section as `contacts`, except that the first number must be filled in.
  requiredContacts: (form) => contacts(form, true),
  eventDates,
  employer,
  jobTerms,
};

/** Opens an empty form, by the id of its category's master row. */
export function QorAOpenNewRequest(frame: Frame, categoryId: number): void {
  // The id only serves to find the row. From there on a new post and an edited one both go by the
  // category's name, and an id without a row opens nothing.
  const row = classifieds.m_strArrCategories.find(({ ID }) => ID === categoryId);
  if (row) showForm(frame, row.CN);
}

/** Opens the form of an own post, filled with it. */
export function LoadHtmlDivbasedOnCategory(frame: Frame, post: ClassifiedPostRow): void {
  showForm(frame, post.QC, post);
}

function showForm(frame: Frame, name: string, post?: ClassifiedPostRow): void {
  const index = categoryNamed(name);
  if (!index) return;
  frame.panes.setTitle('form', name);
  frame.panes.cover('form', markup, (view) => open(frame, name, { view, category: CATEGORIES[index], post }));
}

function open(frame: Frame, categoryName: string, given: Omit<Form, 'markChanged'>): Behaviour {
  const { view, category, post } = given;
  // Moves only forward: the first change leads from unchanged to changed, and a save leads to
  // saved. `mayLeave` decides by it whether to ask the user.
  let stage: 'unchanged' | 'changed' | 'saved' = 'unchanged';

  function markChanged(): void {
    if (stage === 'unchanged') stage = 'changed';
  }

  // The title comes first and the audience last, around the sections of the category. This order
  // is also the one in which the sections prepare, are checked and fill the record.
  const builders = [title, ...category.sections.map((name) => SECTIONS[name]), audience];
  const sections = builders.map((build) => build({ ...given, markChanged }));
  // Prefilling sets values from code, which fires no `input` event, so an untouched form stays
  // unchanged.
  view.find('.post-form').addEventListener('input', markChanged);

  async function QorAd_SavePostRequest(): Promise<void> {
    if (!(await isReady(sections))) return;
    const record = recordOf(sections, categoryName, post);
    const reply = await save(ManagePostAQuestionMessage, record, { failText: msgs.msgFldSaveMsTxt });
    if (!reply) return;
    // Set before the sections send the rest, so that leaving during that time does not ask about
    // unsaved changes.
    stage = 'saved';
    // A section without `afterSave` gives undefined here. Only an explicit false holds back the
    // success text.
    const results = await Promise.all(sections.map((section) => section.afterSave?.(reply.postId)));
    if (!results.includes(false)) ZNAlert(category.posted);
    // The user may have left while the sections were sending, and must not be pulled to Your Posts
    // then.
    if (!view.signal.aborted) frame.go.yours();
  }

  function mayLeave(): boolean | Promise<boolean> {
    // Its pictures are still on their way, and Your Posts waits for them. What lies under the form is outdated.
    if (stage === 'saved') frame.go.yours();
    return stage !== 'changed' || isConfirmed(m_arrMsgs.msgCnfmBckToPrevPage);
  }

  return {
    start: () => Promise.all(sections.map((section) => section.start?.())),
    taps: {
      ...Object.assign({}, ...sections.map((section) => section.taps)),
      // Stands after the sections' taps, so none of them can replace it.
      QorAd_SavePostRequest: () => whileDisabled(view.find('#btnSaveQorAd'), QorAd_SavePostRequest),
    },
    mayLeave,
  };
}

/** Waits for what the sections still need, then shows the first problem. */
async function isReady(sections: Section[]): Promise<boolean> {
  // Runs one section after the other and stops at the first false, so a later section does not
  // prepare in vain.
  for (const { prepare } of sections) {
    if (prepare && !(await prepare())) return false;
  }
  // The sort is stable: sections marked `checkedLast` count as 1 and move behind the others, which
  // count as 0 and keep their order. `every` stops at the first failure, so one problem is shown
  // at a time.
  return sections
    .toSorted((one, other) => Number(one.checkedLast ?? false) - Number(other.checkedLast ?? false))
    .every((section) => section.isValid?.() ?? true);
}

function recordOf(sections: Section[], categoryName: string, post?: ClassifiedPostRow): ClassifiedPostRecord {
  const record: ClassifiedPostRecord = {
    QId: post?.ID ?? 0,
    Action: post ? PostAction.update : PostAction.create,
    QuestionText: '',
    ShareVal: 0,
    QorACategory: categoryName,
    Address: '',
    nWithImage: 0,
    ImgExt: '',
    InsertFlag: 0,
  };
  // Each section overwrites the defaults above with its own fields, so a category without some
  // section sends the default for it.
  for (const section of sections) section.fill(record);
  // `showPlus` is applied to the whole record as JSON text, so no field has to be treated singly.
  // Fields that are undefined drop out on the way.
  return JSON.parse(showPlus(JSON.stringify(record)));
}
