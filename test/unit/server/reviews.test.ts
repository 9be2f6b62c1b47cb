import { expect, test } from 'vitest';
import {
  FIRST_PAGE,
  GetOtherUsrRvwsForPrfsnal,
  GetUserRatingsForProfessional,
  ManageReplyInfo,
  ManageReviewInfo,
} from '../../../src/api/reviews.ts';
import { REFUSED, testServer } from './testServer.ts';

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
  return (await server.call(user, GetUserRatingsForProfessional, request)).ratings;
}

async function list(user: number, ProviderId: number) {
  const request = { ProviderId, nProfessionType: 0, ...FIRST_PAGE };
  return (await server.call(user, GetOtherUsrRvwsForPrfsnal, request)).reviews;
}

test('a user has one review of a professional, which comes with the summary and not in the list', async () => {
  const [professional, user] = [addProfessional(), server.addUser()];
  for (const rating of [4, 5]) {
    await rate(server.addUser(), professional, rating);
    server.passTime(1000);
  }
  const { reviewId } = await rate(user, professional, 1);
  const saved = { status: '1', reviewId, error: '0' };
  expect(await rate(user, professional, 2)).toEqual(saved);
  expect(await rate(user, professional, 5, reviewId)).toEqual(saved);

  expect(await ratings(user, professional)).toMatchObject({
    Table: [{ Rating: 4.67, FiveStars: 2, FourStars: 1, TwoStars: 0, OneStar: 0 }],
    Table1: [{ PVRID: reviewId, Rating: 5, Review: '5 stars', URD: '' }],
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
  const { reviewId: id } = await rate(author, professional, 5);
  await rate(stranger, professional, 4);

  expect(await rate(stranger, professional, 1, id)).toEqual(REFUSED);
  expect(await rate(professional, professional, 1, id)).toEqual(REFUSED);
  expect(await rate(author, other, 1, id)).toEqual(REFUSED);
  expect(await rate(author, stranger, 1)).toEqual(REFUSED);
  expect((await ratings(author, professional)).Table).toMatchObject([{ Rating: 4.5 }]);
  expect(await list(other, other)).toEqual([]);
});

test('only the reviewed professional replies, and the reply survives an edit', async () => {
  const [professional, author] = [addProfessional(), server.addUser()];
  const { reviewId: ReviewId } = await rate(author, professional, 3);
  const { reviewId: aboutOneself } = await rate(professional, professional, 5);
  const reply = (user: number, strReply: string, id = ReviewId) =>
    server.call(user, ManageReplyInfo, { ReviewId: id, strReply });

  expect(await reply(professional, 'First')).toEqual({ status: '1', error: '0' });
  expect(await reply(professional, 'Sorry<br>Come again')).toEqual({ status: '1', error: '0' });
  expect(await reply(author, 'Forged')).toEqual(REFUSED);
  expect(await reply(addProfessional(), 'Forged')).toEqual(REFUSED);
  expect(await reply(professional, '')).toEqual(REFUSED);
  expect(await reply(professional, 'Well said', aboutOneself)).toEqual(REFUSED);

  const [before] = (await ratings(author, professional)).Table1;
  server.passTime(86_400_000);
  await rate(author, professional, 4, ReviewId);
  expect((await ratings(author, professional)).Table1).toMatchObject([
    {
      ReviewDate: expect.not.stringMatching(before?.ReviewDate ?? ''),
      Rating: 4,
      Reply: 'Sorry\nCome again',
      URD: expect.stringMatching(/^\d\d\/\d\d\/\d{4} /),
    },
  ]);
});
