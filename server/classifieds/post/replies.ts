/*
 * Stores a reply to a post and announces it to the notices. One query decides on existence,
 * disabled replies and audience together, so each of these ends in the same undefined.
 */
import { insert } from '../../database.ts';
import type { Call } from '../../method.ts';
import { MAY_SEE_POST } from '../audience.ts';
import { announceReply, type Post } from './notices.ts';
import type { PostRequest } from './posts.ts';

/** Anybody who may see a post may reply, until its poster disables replies. */
export function replyToPost({ QId, QuestionText }: PostRequest, call: Call): number | undefined {
  const { db, userId, now } = call;
  const post = db
    .prepare<[object], Post>(
      `SELECT id, userId AS posterId, title, audience FROM posts
       WHERE id = @QId AND repliesDisabled = 0 AND ${MAY_SEE_POST}`,
    )
    .get({ QId, userId });
  const text = QuestionText.trim();
  // A reply of white space alone is refused like one to an unavailable post.
  if (!post || !text) return undefined;
  insert(db, 'postReplies', { postId: post.id, userId, text, createdAt: now.getTime() });
  announceReply(post, call);
  return post.id;
}
