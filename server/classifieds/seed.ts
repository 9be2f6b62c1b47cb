/*
 * Fills the table of post categories with its fixed rows.
 */
import type { Seeder } from '../seeding/seeder.ts';
import { categoryPicturePath } from './post/categoryPictures.ts';

/**
 * The position sets the id, from 1 for "Promote your Business" to 8 for "Other Posts". Reordering
 * would renumber them, while the code for posts compares ids with `Category`.
 */
const CATEGORIES = [
  ['Promote your Business', 'Business Promotions'],
  ['Sell Online', 'Items for Sale'],
  ['Real Estate Sales', 'Real Estate Sales'],
  ['Property Rentals', 'Property Rentals'],
  ['Ask a Question', 'Questions'],
  ['Post an Event', 'Events'],
  ['List a Job', 'Jobs'],
  ['Other Posts', 'Other Posts'],
] as const;

export function seed({ insert }: Seeder): void {
  for (const [index, [name, shownName]] of CATEGORIES.entries()) {
    insert('classifiedCategories', {
      id: index + 1,
      name,
      shownName,
      picture: categoryPicturePath(index + 1),
    });
  }
}
