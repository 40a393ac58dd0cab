import { getDatabase } from '@/db/connection';
import { generateId, nowISO } from '@/db/ids';
import type { CustomerNoteRow } from '@/db/rows';
import { addRecord, changeRecord, changeRecords } from '@/db/syncedRecords';
import { enqueueSyncOfAll } from '@/db/syncQueue';
import { logAction } from '@/services/accounts/auditLog';

export const MAX_NOTES_PER_CUSTOMER = 20;

/** What `createCustomerNote` throws for one note too many. */
export const LIMIT_REACHED = 'LIMIT_REACHED';

/** A note as somebody writes it. */
export interface NoteContent {
  title: string;
  category?: string | null;
  content: string;
  color?: string | null;
}

const toColumns = ({ title, category, content, color }: NoteContent) => ({
  title: title.trim(),
  category: category?.trim() || null,
  content: content.trim(),
  color: color || null,
});

/** The newest first. */
export async function getNotesForCustomer(customerId: string): Promise<CustomerNoteRow[]> {
  const db = await getDatabase();
  return db.all<CustomerNoteRow>(
    `SELECT * FROM customer_notes WHERE customer_id = ? AND status = 'ACTIVE' ORDER BY created_at DESC`,
    [customerId],
  );
}

export async function getKnownNoteCategories(businessId: string): Promise<string[]> {
  const db = await getDatabase();
  const rows = await db.all<{ category: string }>(
    `SELECT DISTINCT category FROM customer_notes
     WHERE business_id = ? AND status = 'ACTIVE' AND category <> '' ORDER BY category`,
    [businessId],
  );
  return rows.map(({ category }) => category);
}

export interface NewNote extends NoteContent {
  businessId: string;
  customerId: string;
  createdByUserId: string;
}

/** Returns the id of the note. */
export async function createCustomerNote(note: NewNote): Promise<string> {
  const { businessId, customerId, createdByUserId, title, category = null } = note;
  const db = await getDatabase();
  return db.transaction(async (tx) => {
    const notes = await tx.first<{ count: number }>(
      `SELECT COUNT(*) AS count FROM customer_notes WHERE customer_id = ? AND status = 'ACTIVE'`,
      [customerId],
    );
    if (notes!.count >= MAX_NOTES_PER_CUSTOMER) throw new Error(LIMIT_REACHED);
    const id = generateId();
    const at = nowISO();
    await addRecord(tx, businessId, 'CUSTOMER_NOTE', {
      id,
      business_id: businessId,
      customer_id: customerId,
      ...toColumns(note),
      status: 'ACTIVE',
      created_by_user_id: createdByUserId,
      created_at: at,
      updated_at: at,
    });
    await logAction(tx, {
      businessId,
      userId: createdByUserId,
      entityType: 'CUSTOMER_NOTE',
      entityId: id,
      actionType: 'CREATE',
      newData: { title, category },
    });
    return id;
  });
}

/** What is left out stays as it is by then: another phone may have changed it. */
export const updateCustomerNote = (
  noteId: string,
  changes: Partial<NoteContent>,
  userId: string,
): Promise<void> =>
  changeNote(noteId, userId, 'UPDATE', changes, (note) => toColumns({ ...note, ...changes }));

export const archiveCustomerNote = (noteId: string, userId: string): Promise<void> =>
  changeNote(noteId, userId, 'ARCHIVE', { status: 'ARCHIVED' });

async function changeNote(
  noteId: string,
  userId: string,
  actionType: 'UPDATE' | 'ARCHIVE',
  /** As the audit log shows them. */
  changes: Partial<CustomerNoteRow>,
  columnsOf: (note: CustomerNoteRow) => Partial<CustomerNoteRow> = () => changes,
): Promise<void> {
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const note = await tx.first<CustomerNoteRow>('SELECT * FROM customer_notes WHERE id = ?', [noteId]);
    if (!note) throw new Error('Note introuvable.');
    const businessId = note.business_id;
    const written = { ...columnsOf(note), updated_at: nowISO() };
    await changeRecord(tx, businessId, 'CUSTOMER_NOTE', noteId, written);
    await logAction(tx, {
      businessId,
      userId,
      entityType: 'CUSTOMER_NOTE',
      entityId: noteId,
      actionType,
      previousData: note,
      newData: { ...note, ...changes },
    });
  });
}

/** For all customers of the business. */
export async function renameKnownNoteCategory(
  businessId: string,
  oldName: string,
  newName: string,
): Promise<void> {
  const category = newName.trim();
  const db = await getDatabase();
  await db.transaction(async (tx) => {
    const notesOf = async (name: string) => {
      const notes = await tx.all<{ id: string }>(
        `SELECT id FROM customer_notes WHERE business_id = ? AND status = 'ACTIVE' AND category = ?`,
        [businessId, name],
      );
      return notes.map(({ id }) => id);
    };
    // Two categories may become one, which is sent as a whole.
    const joined = await notesOf(category);
    const renamed = (await notesOf(oldName)).map((id) => ({ id, category }));
    await changeRecords(tx, businessId, 'CUSTOMER_NOTE', renamed);
    const entries = { businessId, entityType: 'CUSTOMER_NOTE', operationType: 'UPDATE' } as const;
    await enqueueSyncOfAll(tx, entries, joined);
  });
}
