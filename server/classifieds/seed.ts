import type { Seeder } from '../seeding/seeder.ts';
import { categoryPicturePath } from './post/categoryPictures.ts';

const CATEGORIES = [
  'Promote your Business',
  'Sell Online',
  'Real Estate Sales',
  'Property Rentals',
  'Ask a Question',
  'Post an Event',
  'List a Job',
  'Other Posts',
];

export function seed({ insert }: Seeder): void {
  for (const [index, name] of CATEGORIES.entries()) {
    insert('classifiedCategories', { id: index + 1, name, picture: categoryPicturePath(index + 1) });
  }
}
