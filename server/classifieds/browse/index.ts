/** Reading classified posts: the lists, single posts, their replies, and a reader's own marks. */
import { device } from '../../device/index.ts';
import type { Subsystem } from '../../subsystem.ts';
import { classifieds } from '../index.ts';
import { registerShareBanner } from './banner.ts';
import { listMethods } from './lists.ts';
import { postMethods } from './post.ts';
import { seed } from './seed.ts';

export const browsing: Subsystem = {
  seed,
  seedAfter: [classifieds, device],
  methods: [...listMethods, ...postMethods],
  routes: registerShareBanner,
};
