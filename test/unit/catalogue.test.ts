import { expect, test } from 'vitest';
import * as account from '../../src/core/messages/account.ts';
import * as classifieds from '../../src/core/messages/classifieds.ts';
import * as common from '../../src/core/messages/common.ts';
import * as discovery from '../../src/core/messages/discovery.ts';
import * as notifications from '../../src/core/messages/notifications.ts';
import * as workspace from '../../src/core/messages/workspace.ts';

const tables: Record<string, Record<string, string>> = {
  ...account,
  ...classifieds,
  ...common,
  ...discovery,
  ...notifications,
  ...workspace,
};
const texts = Object.entries(tables).flatMap(([table, messages]) =>
  Object.entries(messages).map(([key, text]) => ({ name: `${table}.${key}`, text })),
);

test('every message is non-empty plain text', () => {
  const markup = /<(?!nCount>)|&\w+;|\ufffd|undefined/;
  expect(texts.filter(({ text }) => !text || markup.test(text))).toEqual([]);
});

test('the messages have the placeholders that the screens fill', () => {
  const places = texts.flatMap(({ name, text }) =>
    (text.match(/\$\w*\$|<\w+>/g) ?? []).map((place) => `${name} ${place}`),
  );
  expect(places.sort()).toEqual([
    'm_arrMsgs.msgSelectImg $FileSize$',
    'm_arrNLMsgs.MsgSpOrNameMan $PrfsnName$',
    'm_arrNLMsgs.MsgSplzNotValid $SpclztnName$',
    'm_arrPrfsnlBlogMsgs.RsltsCnt $RsltCnt$',
    'm_arrPrfsnlClientMsgs.RsltsCnt $RsltCnt$',
    'm_arrPrfsnlCntctsMsgs.RsltsCnt $RsltCnt$',
    'm_arrPrfsnlViewersMsgs.RsltsCnt $RsltCnt$',
    'm_arrRewardMsgs.NoInCmplteRewardsCnt $Count$',
    'm_arrSpclztnMsgs.msgKeywrdsSlctdCnt <nCount>',
    'm_arrSpclztnMsgs.msgSpclztnsSlctdCnt <nCount>',
  ]);
});
