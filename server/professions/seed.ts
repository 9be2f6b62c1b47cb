/*
 * Fills the professions, then each category before its sub-categories and these before their
 * keywords, because every row needs its parent's id.
 */
import type { Seeder } from '../seeding/seeder.ts';
import { CATEGORIES, PROFESSIONS } from './samples.ts';

export function seed({ insert }: Seeder): void {
  // Object keys are strings, so '7' becomes 7 again, the id that the categories use.
  for (const [id, name] of Object.entries(PROFESSIONS)) insert('professions', { id: Number(id), name });
  for (const category of CATEGORIES) {
    const categoryId = insert('categories', { name: category.name });
    for (const { subCategory, keywords } of category.trades) {
      const subCategoryId = insert('subCategories', { categoryId, name: subCategory });
      for (const name of keywords)
        insert('keywords', { professionId: category.profession, subCategoryId, name });
    }
  }
}
