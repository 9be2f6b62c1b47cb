/** The notices about the caller's new post or reply. They quote the title, so only the post's audience gets them. */
import { Audience } from '../../../src/api/classifieds.ts';
import { html } from '../../../src/core/markup.ts';
import type { Call } from '../../method.ts';
import { nameOf, postLink, sendNotice } from '../../notifications/notices.ts';
import { usersToTellOfPost, usersToTellOfReply } from '../../notifications/preferences.ts';
import { inAudience } from '../audience.ts';

/**
 * `as const` keeps the literal names, and the keys also limit what Post.audience may be.
 */
const AUDIENCE_NAMES = {
  [Audience.friends]: 'friends',
  [Audience.friendsOfFriends]: 'friendsOfFriends',
  [Audience.everyone]: 'everyone',
} as const;

export interface Post {
  id: number;
  posterId: number;
  title: string;
  audience: keyof typeof AUDIENCE_NAMES;
}

interface NewPost extends Post {
  categoryId: number;
  latitude: number | null;
  longitude: number | null;
}

export function announcePost(post: NewPost, call: Call): void {
  const audience = AUDIENCE_NAMES[post.audience];
  // audience comes after the spread so that the name replaces the Audience value; inAudience below
  // gets the post itself, which still has the value.
  const users = usersToTellOfPost(call.db, { ...post, category: post.categoryId, audience });
  const markup = html`${nameOf(call.db, call.userId)} posted a classified: ${postLink(post.id, post.title)}`;
  for (const to of inAudience(call.db, post, users)) sendNotice(call, { to, from: call.userId, markup });
}

/** Users who have hidden the post hear no more of it. */
export function announceReply(post: Post, call: Call): void {
  // EXCEPT works on sets, so somebody who replied five times appears once here. The poster and the
  // caller may still be among them; both ids are passed along to usersToTellOfReply.
  const earlierRepliers = call.db
    .prepare<[Post], number>(
      'SELECT userId FROM postReplies WHERE postId = @id EXCEPT SELECT userId FROM hiddenPosts WHERE postId = @id',
    )
    .pluck()
    .all(post);
  const users = usersToTellOfReply(call.db, {
    posterId: post.posterId,
    replierId: call.userId,
    earlierRepliers,
  });
  for (const to of inAudience(call.db, post, users)) {
    // Tested for each recipient, as the wording differs: a poster who has also replied to the post
    // is told 'your post'.
    const which = to === post.posterId ? 'your post' : 'a post you replied to';
    const markup = html`${nameOf(call.db, call.userId)} replied to ${which}: ${postLink(post.id, post.title)}`;
    sendNotice(call, { to, from: call.userId, mentions: post.posterId, markup });
  }
}
