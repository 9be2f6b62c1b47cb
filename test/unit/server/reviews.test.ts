import { expect, test } from 'vitest';
import {
  FIRST_PAGE,
  GetOtherUsrRvwsForPrfsnal,
  GetUserRatingsForProfessional,
  ManageReplyInfo,
  ManageReviewInfo,
} from '../../../src/api/reviews.ts';
import { parsed, rows, testServer } from './testServer.ts';

const server = testServer();

const addProfessional = () => server.addUser({ professionId: 7 });

function rate(user: number, PreferedUserId: number, nRating: number, nAutoID = 0) {
  return server.call(user, ManageReviewInfo, {
    nProfessionType: 0,
    PreferedUserId,
    nRating,
    strReview: `${nRating} stars`,
    nAnmsUsr: 0,
    nAutoID,
    nActionFlag: nAutoID ? 2 : 1,
  });
}

async function ratings(user: number, ProviderId: number) {
  const request = { ProviderId, RevAutoID: 0, nProfessionType: 0 };
  return parsed((await server.call(user, GetUserRatingsForProfessional, request))[2]);
}

async function list(user: number, ProviderId: number) {
  const request = { ProviderId, nProfessionType: 0, ...FIRST_PAGE };
  return rows((await server.call(user, GetOtherUsrRvwsForPrfsnal, request))[2]);
}

test('a user has one review of a professional, which comes with the summary and not in the list', async () => {
  const [professional, user] = [addProfessional(), server.addUser()];
  for (const rating of [4, 5]) {
    await rate(server.addUser(), professional, rating);
    server.passTime(1000);
  }
  const [, id] = await rate(user, professional, 1);
  expect(await rate(user, professional, 2)).toEqual(['1', id, '0']);
  expect(await rate(user, professional, 5, Number(id))).toEqual(['1', id, '0']);

  expect(await ratings(user, professional)).toMatchObject({
    Table: [{ Rating: 4.67, FiveStars: 2, FourStars: 1, TwoStars: 0, OneStar: 0 }],
    Table1: [{ PVRID: Number(id), Rating: 5, Review: '5 stars', URD: '' }],
  });
  expect((await list(user, professional)).map(({ Rating }) => Rating)).toEqual([5, 4]);
  expect(await list(professional, professional)).toHaveLength(3);
});

test('nobody edits another review, or reviews somebody who is no professional', async () => {
  const [professional, other, author, stranger] = [
    addProfessional(),
    addProfessional(),
    server.addUser(),
    server.addUser(),
  ];
  const id = Number((await rate(author, professional, 5))[1]);
  await rate(stranger, professional, 4);

  expect(await rate(stranger, professional, 1, id)).toEqual(['0']);
  expect(await rate(professional, professional, 1, id)).toEqual(['0']);
  expect(await rate(author, other, 1, id)).toEqual(['0']);
  expect(await rate(author, stranger, 1)).toEqual(['0']);
  expect((await ratings(author, professional)).Table).toMatchObject([{ Rating: 4.5 }]);
  expect(await list(other, other)).toEqual([]);
});

test('only the reviewed professional replies, and the reply survives an edit', async () => {
  const [professional, author] = [addProfessional(), server.addUser()];
  const ReviewId = Number((await rate(author, professional, 3))[1]);
  const aboutOneself = Number((await rate(professional, professional, 5))[1]);
  const reply = (user: number, strReply: string, id = ReviewId) =>
    server.call(user, ManageReplyInfo, { ReviewId: id, strReply });

  expect(await reply(professional, 'First')).toEqual(['1', '0']);
  expect(await reply(professional, 'Sorry<br>Come again')).toEqual(['1', '0']);
  expect(await reply(author, 'Forged')).toEqual(['0']);
  expect(await reply(addProfessional(), 'Forged')).toEqual(['0']);
  expect(await reply(professional, '')).toEqual(['0']);
  expect(await reply(professional, 'Well said', aboutOneself)).toEqual(['0']);

  const [before] = (await ratings(author, professional)).Table1;
  server.passTime(86_400_000);
  await rate(author, professional, 4, ReviewId);
  expect((await ratings(author, professional)).Table1).toMatchObject([
    {
      ReviewDate: expect.not.stringMatching(before?.ReviewDate ?? ''),
      Rating: 4,
      Reply: 'Sorry<br>Come again',
      URD: expect.stringMatching(/^\d\d\/\d\d\/\d{4} /),
    },
  ]);
});
