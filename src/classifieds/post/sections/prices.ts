/** The price of an item, and the price or rent of a property with its unit. */
import { GetQAPropertyRentalsDDL, GetQARealEstateSalesDDL } from '../../../api/classifieds.ts';
import { html, show } from '../../../core/markup.ts';
import { acceptedRows, callServer } from '../../../core/server.ts';
import { accepted, trimmed } from '../../../core/text.ts';
import { numberOf } from '../../../core/values.ts';
import { addCard, type Box, bindBox, boxMarkup, type Form, type Section } from '../section.ts';

export const AMOUNT = { sign: '₹', keypad: 'tel', accepted: `${accepted.digits}/` } as const;

const PRICE: Box = { ...AMOUNT, id: 'txtQorAPrice', label: 'Price', longest: 10 };

export function price(form: Form): Section {
  addCard(form, boxMarkup(PRICE));
  const field = bindBox(form, PRICE, form.post?.PRICE);
  return {
    fill(record) {
      record.Price = field.value;
    },
  };
}

/** Free text, for prices such as "1.2 crore". */
export function propertyPrice(form: Form): Section {
  const box = { ...PRICE, longest: 30, keypad: undefined, accepted: undefined };
  return priceWithUnit(form, box, { id: 'ddlRES', method: GetQARealEstateSalesDDL, preselected: 4 });
}

export function rent(form: Form): Section {
  return priceWithUnit(form, { ...PRICE, label: 'Rent' }, { id: 'ddlPR', method: GetQAPropertyRentalsDDL });
}

interface Units {
  id: string;
  method: typeof GetQARealEstateSalesDDL;
  /** The id of a new post's unit; by default the first. */
  preselected?: number;
}

function priceWithUnit(form: Form, box: Box, { id, method, preselected }: Units): Section {
  addCard(
    form,
    html`<div class="pair">
      ${boxMarkup(box)}
      <div class="field"><label for="${id}">Unit</label><select id="${id}"></select></div>
    </div>`,
  );
  const field = bindBox(form, box, form.post?.PRICE);
  const unit = form.view.find<HTMLSelectElement>(`#${id}`);
  const saved = trimmed(form.post?.DDLTXT);

  /** The saved unit is always on offer, so that an edit keeps it when the list fails or has changed. */
  function offer(names: string[], chosen: string): void {
    const options = [...new Set([...names, saved])].filter(Boolean);
    show(unit, html`${options.map((name) => html`<option value="${name}">${name}</option>`)}`);
    if (chosen) unit.value = chosen;
  }

  offer([], saved);
  return {
    async start() {
      const reply = await callServer(method, {}, { signal: form.view.signal });
      const rows = acceptedRows(reply);
      const usual = rows.find(({ ID }) => numberOf(ID) === preselected);
      offer(
        rows.map(({ NAME }) => trimmed(NAME)),
        saved || trimmed(usual?.NAME),
      );
    },
    fill(record) {
      record.Price = field.value;
      record.RESorProRntddlTxt = unit.value;
    },
  };
}
