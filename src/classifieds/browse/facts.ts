/** What a post says besides its title: its category's facts and its text, for the detail and the shared picture. */
import './facts.css';
import { type ClassifiedPostRow, EventLength } from '../../api/classifieds.ts';
import { html, type Markup } from '../../core/markup.ts';
import { joined } from '../../core/text.ts';
import { fnGetDateFormated, tConvert } from '../../device/dates/texts.ts';
import { CATEGORIES, categoryNamed, type FactName } from '../categories.ts';

/** How the facts that can be acted on are drawn: as links in the detail, as plain text on a picture. */
export interface FactStyle {
  place(text: string): Markup | string;
  numbers(numbers: string[]): Markup | string;
}

/** An empty value leaves its row out. */
const FACTS: Record<FactName, (post: ClassifiedPostRow, style: FactStyle) => Markup | string> = {
  place: (post, style) => style.place(placeOf(post)),
  venue: (post, style) => style.place([post.ADDR, placeOf(post)].filter(Boolean).join('\n')),
  price: ({ PRICE }) => price(PRICE, ''),
  priceWithUnit: ({ PRICE, DDLTXT }) => price(PRICE, DDLTXT),
  numbers({ CNTNO, CNTNO2, CNTNO3 }, style) {
    const numbers = [CNTNO, CNTNO2, CNTNO3].filter(Boolean);
    return numbers.length > 0 ? style.numbers(numbers) : '';
  },
  availability: ({ DT1 }) => prefixed('From ', fnGetDateFormated(DT1)),
  eventTime,
  company: ({ CPN }) => CPN,
  jobTitle: ({ JT }) => JT,
  qualification: ({ QAFCN }) => QAFCN,
  experience: ({ EX }) => EX,
  salary: ({ SALF, SALT }) => [SALF, SALT].filter(Boolean).join(' -\u00a0'),
  jobContact: ({ CNT }) => CNT,
};

/** The category's rows, as a description list; undefined for a post outside the eight categories. */
export function factsOf(post: ClassifiedPostRow, style: FactStyle): Markup | undefined {
  const category = categoryNamed(post.QC);
  if (!category) return undefined;
  const rows = Object.entries(CATEGORIES[category].facts).flatMap(([label, fact]) => {
    const value = FACTS[fact](post, style);
    return value
      ? html`<div><dt>${label}</dt><dd class="multiline" data-fact="${fact}">${value}</dd></div>`
      : [];
  });
  return html`${rows.length > 0 && html`<dl class="pairs post-facts">${rows}</dl>`}`;
}

/** The layout of a post outside the eight categories, in place of its facts and its text. */
export function calendarOf({ TTL1, QA, TTL2, DESC1, DESC2 }: ClassifiedPostRow): Markup {
  const heading = (text?: string) => text && html`<h3>${text}</h3>`;
  return html`${heading(TTL1)}${paragraph(QA)}${heading(TTL2)}${paragraph(DESC1)}${paragraph(DESC2, 'soft')}`;
}

/** A text with its line breaks; nothing for an empty one. */
export function paragraph(text?: string, style = ''): Markup {
  return html`${text && html`<p class="multiline ${style}">${text}</p>`}`;
}

/** "By Ananya Rao, Secunderabad" */
export function byline(name: Markup | string, { C }: ClassifiedPostRow): Markup {
  return html`By&nbsp;<span class="person">${name}</span>${prefixed(', ', C)}`;
}

function placeOf({ AREA, C }: ClassifiedPostRow): string {
  return joined(AREA, C);
}

function price(amount: string, unit: string): string {
  return amount && `₹\u00a0${amount}${prefixed(' ', unit)}`;
}

/** "On 05-09-2018 from 6:30 PM to 9:00 PM", or "From … To …" over several days. */
function eventTime({ DT1, DT2, TM1, TM2, AD }: ClassifiedPostRow): string {
  const firstDay = fnGetDateFormated(DT1);
  const lastDay = fnGetDateFormated(DT2);
  const start = tConvert(TM1);
  const end = tConvert(TM2);
  if (!firstDay) return '';
  if (firstDay === lastDay) {
    const isSpan = start && end && start !== end;
    return `On ${firstDay}${isSpan ? ` from ${start} to ${end}` : prefixed(' at ', start)}`;
  }
  if (AD === EventLength.allDay) return `From ${firstDay}${prefixed(' To ', lastDay)}`;
  return `From ${firstDay}${prefixed(' ', start)}${prefixed('\nTo ', `${lastDay} ${end}`.trim())}`;
}

function prefixed(prefix: string, text: string): string {
  return text && prefix + text;
}
