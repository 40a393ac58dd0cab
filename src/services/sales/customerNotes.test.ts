import type { Database } from '@/db/connection';
import { createShop, emptyDatabase, type Shop } from '../../../tests/support/database';
import {
  archiveCustomerNote,
  createCustomerNote,
  getKnownNoteCategories,
  getNotesForCustomer,
  MAX_NOTES_PER_CUSTOMER,
  type NoteContent,
  renameKnownNoteCategory,
  updateCustomerNote,
} from './customerNotes';
import { createCustomer } from './customers';

let db: Database;
let shop: Shop;
let customerId: string;
beforeEach(async () => {
  db = await emptyDatabase();
  shop = await createShop();
  const made = { businessId: shop.businessId, createdByUserId: shop.userId };
  customerId = (await createCustomer({ ...made, fullName: 'Kofi' })).id;
});

const write = (note: Partial<NoteContent> = {}) =>
  createCustomerNote({
    businessId: shop.businessId,
    customerId,
    createdByUserId: shop.userId,
    title: ' Wax ',
    content: ' bleu ',
    ...note,
  });

test('no more than 20 notes, also when two are saved at once; an archived one makes room', async () => {
  const ids: string[] = [];
  for (let count = 1; count < MAX_NOTES_PER_CUSTOMER; count++) ids.push(await write());
  const both = await Promise.allSettled([write(), write()]);
  expect(both.map(({ status }) => status)).toEqual(['fulfilled', 'rejected']);
  await expect(write()).rejects.toThrow('LIMIT_REACHED');
  await archiveCustomerNote(ids[0]!, shop.userId);
  await write();
  expect(await getNotesForCustomer(customerId)).toHaveLength(MAX_NOTES_PER_CUSTOMER);
});

test('what is written is trimmed, and an empty category is none', async () => {
  const id = await write({ category: '  ', color: '' });
  expect(await getNotesForCustomer(customerId)).toMatchObject([
    { title: 'Wax', content: 'bleu', category: null, color: null },
  ]);
  await updateCustomerNote(
    id,
    { title: 'Pagne', content: 'vert', category: ' Goûts ', color: 'rose' },
    shop.userId,
  );
  expect(await getKnownNoteCategories(shop.businessId)).toEqual(['Goûts']);
  await expect(archiveCustomerNote('unknown', shop.userId)).rejects.toThrow('Note introuvable.');
});

test('a renamed category joins the one that has the name already, and both are sent', async () => {
  await write({ category: 'Taille' });
  await write({ category: 'Mesures' });
  await db.run('DELETE FROM sync_queue');
  await renameKnownNoteCategory(shop.businessId, 'Taille', ' Mesures ');
  expect(await getKnownNoteCategories(shop.businessId)).toEqual(['Mesures']);
  expect(await db.first('SELECT COUNT(*) AS count FROM sync_queue')).toEqual({ count: 2 });
});
