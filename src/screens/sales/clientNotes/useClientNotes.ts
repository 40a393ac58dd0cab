import { useState } from 'react';
import type { CustomerNoteRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { getUserById } from '@/services/accounts/users';
import {
  archiveCustomerNote,
  createCustomerNote,
  getKnownNoteCategories,
  getNotesForCustomer,
  LIMIT_REACHED,
  MAX_NOTES_PER_CUSTOMER,
  type NoteContent,
  renameKnownNoteCategory,
  updateCustomerNote,
} from '@/services/sales/customerNotes';
import { useSorimoConfirm } from '@/ui/confirm';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';

/** A note that is being written. */
interface Draft {
  /** As it was when somebody began to change it; a new one has none. */
  opened: CustomerNoteRow | null;
  title: string;
  category: string;
  content: string;
  color: string | null;
}

const emptyDraft: Draft = { opened: null, title: '', category: '', content: '', color: null };

/** The notes about one customer, and the editor for one of them. */
export function useClientNotes() {
  const { t } = useTranslation();
  const { businessId, userId, customerId } = useParams<'ClientNotes'>();
  const confirm = useSorimoConfirm();
  const { data, reload } = useRecords(`notes:${customerId}`, async () => {
    const [notes, categories] = await Promise.all([
      getNotesForCustomer(customerId),
      getKnownNoteCategories(businessId),
    ]);
    return { notes, categories, authors: await getAuthors(notes) };
  });
  const [filter, setFilter] = useState<string | null>(null);
  const [draft, setDraft] = useState<Draft | null>(null);
  /** A new category that was typed and not confirmed goes along when the note is saved. */
  const [typedCategory, setTypedCategory] = useState('');
  const { busy, error, submit, showError } = useSubmission();

  const notes = data?.notes ?? [];
  const categories = data?.categories ?? [];

  const save = async ({ opened, category, ...note }: Draft) => {
    const content = { ...note, category: typedCategory.trim() || category || null };
    if (opened) await updateCustomerNote(opened.id, changedSince(opened, content), userId);
    else await createCustomerNote({ ...content, businessId, customerId, createdByUserId: userId });
    await reload();
    setDraft(null);
  };

  const open = (note: Draft | null) => {
    showError(null);
    setDraft(note);
  };

  return {
    loading: !data,
    count: notes.length,
    shown: filter === null ? notes : notes.filter((note) => note.category === filter),
    authorOf: (note: CustomerNoteRow) => data?.authors.get(note.created_by_user_id) ?? '—',
    categories,
    /** The chosen one stays when its last note is gone. */
    filters: filter === null || categories.includes(filter) ? categories : [...categories, filter],
    filter,
    setFilter,
    busy,
    error,

    draft,
    write: () => open(emptyDraft),
    edit: (opened: CustomerNoteRow) => {
      const { title, category, content, color } = opened;
      open({ opened, title, category: category ?? '', content, color });
    },
    close: () => open(null),
    change: (part: Partial<Draft>) => setDraft((note) => note && { ...note, ...part }),
    setTypedCategory,
    canSave: Boolean(draft?.title.trim() && draft.content.trim()),
    save: () =>
      submit(async () => {
        try {
          await save(draft!);
        } catch (failure) {
          if ((failure as Error).message !== LIMIT_REACHED) throw failure;
          await confirm({
            icon: 'alert-circle-outline',
            tone: 'danger',
            title: t('clientNotes.limitTitle'),
            message: t('clientNotes.limitText', { max: MAX_NOTES_PER_CUSTOMER }),
            confirmLabel: t('common.ok'),
          });
        }
      }),
    archive: async (note: CustomerNoteRow) => {
      const confirmed = await confirm({
        icon: 'trash-outline',
        tone: 'danger',
        title: t('clientNotes.deleteConfirmTitle'),
        message: t('clientNotes.deleteConfirmText', { title: note.title }),
        confirmLabel: t('common.delete'),
        cancelLabel: t('common.cancel'),
      });
      if (!confirmed) return;
      await submit(async () => {
        await archiveCustomerNote(note.id, userId);
        await reload();
      });
    },
    renameCategory: async (from: string, to: string) => {
      await renameKnownNoteCategory(businessId, from, to);
      setDraft((note) => note && { ...note, category: note.category === from ? to : note.category });
      if (filter === from) setFilter(to);
      await reload();
    },
  };
}

export type ClientNotes = ReturnType<typeof useClientNotes>;

const changedSince = (opened: CustomerNoteRow, content: NoteContent): Partial<NoteContent> =>
  Object.fromEntries(
    Object.entries(content).filter(([field, value]) => value !== opened[field as keyof NoteContent]),
  );

/** The first names of who wrote the notes, by user id. */
async function getAuthors(notes: CustomerNoteRow[]): Promise<Map<string, string>> {
  const authors = new Map<string, string>();
  for (const id of new Set(notes.map((note) => note.created_by_user_id))) {
    const name = (await getUserById(id))?.first_name;
    if (name) authors.set(id, name);
  }
  return authors;
}
