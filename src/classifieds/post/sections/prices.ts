/** The price of an item, and the price or rent of a property with its unit. */
import { GetQAPropertyRentalsDDL, GetQARealEstateSalesDDL } from '../../../api/classifieds.ts';
import { html } from '../../../core/markup.ts';
import { callServer } from '../../../core/server.ts';
import { accepted } from '../../../core/text.ts';
import { ServerContent } from '../../../shell/serverContent.ts';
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
  const { view, post } = form;
  addCard(form, html`<div class="pair">${boxMarkup(box)}<div id="${id}Field" class="field"></div></div>`);
  const field = bindBox(form, box, post?.PRICE);
  const unit = () => view.find<HTMLSelectElement>(`#${id}`);
  const saved = post?.DDLTXT ?? '';

  const units = new ServerContent(view.find(`#${id}Field`), view, {
    load: async (signal) => (await callServer(method, {}, { signal }))?.units,
    draw(rows) {
      // The saved unit is always on offer, so that an edit keeps it when the list fails or has changed.
      const names = [...new Set([...rows.map(({ NAME }) => NAME), saved])].filter(Boolean);
      const options = names.map((name) => html`<option value="${name}">${name}</option>`);
      return html`<label for="${id}">Unit</label><select id="${id}">${options}</select>`;
    },
    shown(rows) {
      const chosen = saved || rows.find(({ ID }) => ID === preselected)?.NAME;
      if (chosen) unit().value = chosen;
    },
  });
  units.show([]);

  return {
    start: units.reload,
    fill(record) {
      record.Price = field.value;
      record.RESorProRntddlTxt = unit().value;
    },
  };
}
