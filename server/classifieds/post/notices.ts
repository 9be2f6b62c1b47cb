/** The notices about the caller's new post or reply. */
import { Audience } from '../../../src/api/classifieds.ts';
import { html, type Markup } from '../../../src/core/markup.ts';
import type { Call } from '../../method.ts';
import { postLink, sendNotice } from '../../notifications/notices.ts';
import { usersToTellOfPost, usersToTellOfReply } from '../../notifications/preferences.ts';
import { MAY_SEE_POST } from '../audience.ts';

const AUDIENCE_NAMES = {
  [Audience.friends]: 'friends',
  [Audience.friendsOfFriends]: 'friendsOfFriends',
  [Audience.everyone]: 'everyone',
} as const;

interface SavedPost {
  id: number;
  title: string;
  categoryId: number;
  audience: keyof typeof AUDIENCE_NAMES;
  latitude: number | null;
  longitude: number | null;
}

export function announcePost(post: SavedPost, call: Call): void {
  const users = usersToTellOfPost(call.db, {
    ...post,
    posterId: call.userId,
    category: post.categoryId,
    audience: AUDIENCE_NAMES[post.audience],
  });
  const markup = html`${callerName(call)} posted a classified: ${postLink(post.id, post.title)}`;
  notifyReaders(users, post.id, () => markup, call);
}

export function announceReply(
  { id, posterId, title }: { id: number; posterId: number; title: string },
  call: Call,
): void {
  const earlierRepliers = call.db
    .prepare<[number], number>('SELECT DISTINCT userId FROM postReplies WHERE postId = ?')
    .pluck()
    .all(id);
  const users = usersToTellOfReply(call.db, { posterId, replierId: call.userId, earlierRepliers });
  const name = callerName(call);
  const markupFor = (userId: number) =>
    html`${name} replied to ${userId === posterId ? 'your post' : 'a post you replied to'}: ${postLink(id, title)}`;
  notifyReaders(users, id, markupFor, call);
}

/** A notice quotes the title, so it goes only to users who may see the post and haven't hidden it. */
function notifyReaders(
  users: number[],
  postId: number,
  markupFor: (userId: number) => Markup,
  call: Call,
): void {
  const isReader = call.db.prepare(
    `SELECT 1 FROM posts WHERE id = @postId AND ${MAY_SEE_POST}
       AND NOT EXISTS (SELECT 1 FROM hiddenPosts WHERE userId = @userId AND postId = @postId)`,
  );
  for (const userId of users) {
    if (isReader.get({ postId, userId }))
      sendNotice(call, { to: userId, from: call.userId, markup: markupFor(userId) });
  }
}

function callerName({ db, userId }: Call): string {
  return (
    db.prepare<[number], string>('SELECT name FROM users WHERE id = ?').pluck().get(userId) || 'Somebody'
  );
}
