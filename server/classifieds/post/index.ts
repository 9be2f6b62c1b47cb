/** Writing classified posts: saving, deleting, replying, and their pictures. */
import {
  GetQAPropertyRentalsDDL,
  GetQARealEstateSalesDDL,
  ManagePostAQuestionMessage,
  PostAction,
} from '../../../src/api/classifieds.ts';
import { type Call, handle, refused } from '../../method.ts';
import type { Subsystem } from '../../subsystem.ts';
import { registerCategoryPictures } from './categoryPictures.ts';
import { pictureMethods, pictureUploads } from './pictures.ts';
import { createPost, deletePost, disableReplies, type PostRequest, updatePost } from './posts.ts';
import { replyToPost } from './replies.ts';

/** Each returns the post's id; undefined refuses the request. */
const ACTIONS: Record<PostRequest['Action'], (request: PostRequest, call: Call) => number | undefined> = {
  [PostAction.create]: createPost,
  [PostAction.delete]: deletePost,
  [PostAction.update]: updatePost,
  [PostAction.disableReplies]: disableReplies,
  [PostAction.reply]: replyToPost,
};

/**
 * The ID sent to the app is the place in this list, so add new units at the end: one put before
 * 'in total' would change its ID from 4 to 5.
 */
const SALE_UNITS = ['per sq. ft.', 'per sq. yard', 'per acre', 'in total'];
const RENT_UNITS = ['per month', 'per week', 'per day', 'per year'];

/**
 * Counts from 1: RENT_UNITS gives 'per month' the ID 1 and 'per year' the ID 4.
 */
const unitsNamed = (names: string[]) => ({ units: names.map((NAME, at) => ({ ID: at + 1, NAME })) });

/**
 * Brings no tables or seed of its own; its routes serve the category pictures.
 */
export const posting: Subsystem = {
  methods: [
    handle(ManagePostAQuestionMessage, (request, call) => {
      const postId = ACTIONS[request.Action](request, call);
      // Tests for truth, so an id of 0 would be refused just like undefined.
      return postId ? { postId } : refused();
    }),
    handle(GetQARealEstateSalesDDL, () => unitsNamed(SALE_UNITS)),
    handle(GetQAPropertyRentalsDDL, () => unitsNamed(RENT_UNITS)),
    ...pictureMethods,
  ],
  uploads: pictureUploads,
  routes: registerCategoryPictures,
};
