import type { InteractionMessage } from '@/api/conversations';

/** A message of a conversation as the service gives it, with what a test is about. */
export const aMessage = (id: string, changes: Partial<InteractionMessage> = {}): InteractionMessage => ({
  id,
  interaction_id: 'talk',
  sender_identity_id: 'kofi',
  content: `Texte ${id}`,
  sent_at: '2026-03-05T10:00:00.000Z',
  is_read: false,
  card_data: null,
  order_data: null,
  attachment_id: null,
  attachment_file_name: null,
  review_data: null,
  reviewed: false,
  location_data: null,
  ...changes,
});
