import { expect, test } from 'vitest';
import { number } from '../../src/api/replies.ts';
import {
  GetOtherUsrRvwsForPrfsnal,
  GetUserRatingsForProfessional,
  type RatingSummaryRow,
  type ReviewRow,
} from '../../src/api/reviews.ts';
import { figuresOf, replyBubble, review } from '../../src/reviews/block.ts';
import { litStars } from '../../src/reviews/stars.ts';
import { dataSet, replyOf } from './fakeServer.ts';

test.each([
  [0.49, 0],
  [0.5, 1],
  [3.49, 3],
  ['3.5', 4],
  [4.5, 5],
  [7, 5],
  [-2, 0],
  ['x', 0],
  [null, 0],
])('an average of %s lights %i stars', (average, lit) => {
  expect(litStars(number.read(average))).toBe(lit);
});

test.each([
  [
    { Rating: '4.50', FiveStars: '3', FourStars: 1 },
    { average: 4.5, total: 4, shares: [75, 25, 0, 0, 0] },
  ],
  [
    { Rating: 2, ThreeStars: 1, TwoStars: 1, OneStar: 1 },
    { average: 2, total: 3, shares: [0, 0, 33, 33, 33] },
  ],
  [
    { Rating: 1.5, FiveStars: 1, OneStar: 7 },
    { average: 1.5, total: 8, shares: [13, 0, 0, 0, 88] },
  ],
  [
    { Rating: 'x', FiveStars: {}, OneStar: null },
    { average: 0, total: 0, shares: [0, 0, 0, 0, 0] },
  ],
])('the figures of %j', (row, figures) => {
  const { Table } = replyOf(GetUserRatingsForProfessional, '1', '', dataSet(row)).ratings;
  expect(figuresOf(Table[0] as RatingSummaryRow)).toEqual(figures);
});

test('a review with broken fields loses only those', () => {
  const damaged = {
    CustomerName: null,
    Rating: '3.9',
    Review: {},
    ReviewDate: 5,
    IU: 7,
    Reply: 'Thanks',
    URD: [],
  };
  const [row] = replyOf(GetOtherUsrRvwsForPrfsnal, '1', '0', dataSet(damaged)).reviews as [ReviewRow];
  const { text } = review(row);
  expect(text).toContain('3 of 5 stars');
  expect(text + replyBubble(row, 'Meena').text).not.toMatch(/undefined|null|NaN|object/);
});
