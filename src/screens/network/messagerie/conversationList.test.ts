/*
 * Checks the search and unread filter, the unread count and the avatar colour index on small
 * hand-made lists, without a server or a screen.
 */
import type { ConversationSummary } from '@/api/conversations';
import { avatarIndexOf, countUnread, filterConversations } from './conversationList';

// The ten-letter name runs past 32 bits, so it also covers the wrap-around; the empty one is
// hashed as "?", code 63, and 63 % 3 is 0.
test.each([
  ['abc', 0],
  ['abcdefghij', 2],
  ['', 0],
])('the avatar of "%s" has the colours %i', (name, index) => {
  expect(avatarIndexOf(name)).toBe(index);
});

const talk = (otherName: string, lastMessage: string | null, unreadCount = 0): ConversationSummary => ({
  interactionId: otherName,
  otherName,
  otherPhotoUri: null,
  lastMessage,
  lastMessageAt: null,
  unreadCount,
  myIdentityId: 'me',
});
const talks = [talk('Afi', "Prix d'été", 2), talk('Grossiste Été', null), talk('Kofi', 'Merci', 1)];

test.each([
  [' ÉTÉ ', false, ['Afi', 'Grossiste Été']],
  ['ete', false, []],
  ['', true, ['Afi', 'Kofi']],
  ['été', true, ['Afi']],
])('search "%s", unread only: %s', (search, unreadOnly, names) => {
  // The first search finds Afi by the last message and the other by name. The count takes the
  // whole list, so it stays 2 whatever the filter.
  const found = filterConversations(talks, { search, unreadOnly });
  expect(found.map(({ otherName }) => otherName)).toEqual(names);
  expect(countUnread(talks)).toBe(2);
});

test('an unread request of somebody without a name is among the unread ones', () => {
  // Both texts are null here and are read as empty ones, which contain the empty query.
  const request = talk(null as never, null, 1);
  expect(filterConversations([request], { search: '', unreadOnly: true })).toEqual([request]);
});
