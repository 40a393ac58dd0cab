import { ScrollView, StyleSheet, View } from 'react-native';
import type { CustomerNoteRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatDateMedium } from '@/services/dates';
import { MAX_NOTES_PER_CUSTOMER } from '@/services/sales/customerNotes';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { Press } from '@/ui/press';
import { AubeScreen } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { getNoteColor } from '@/ui/tokens';
import { NoteEditor } from './NoteEditor';
import { type ClientNotes, useClientNotes } from './useClientNotes';

/** What the shop keeps in mind about a customer, on coloured papers. */
export function ClientNotesScreen() {
  const { t } = useTranslation();
  const notes = useClientNotes();
  if (notes.draft) return <NoteEditor notes={notes} draft={notes.draft} />;
  return (
    <AubeScreen>
      <AubeHeader title={t('clientNotes.title')} screen="ClientNotes" />
      {notes.loading ? <LoadingBars count={3} /> : <NoteList notes={notes} />}
    </AubeScreen>
  );
}

function NoteList({ notes }: { notes: ClientNotes }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { customerName } = useParams<'ClientNotes'>();
  const { count, filter, filters, shown, setFilter } = notes;
  return (
    <>
      <ScrollView style={{ flex: 1 }} contentContainerStyle={{ paddingBottom: 16 }}>
        <AText size="message" style={[styles.count, { color: palette.muted }]}>
          {t('clientNotes.countLabel', { count, max: MAX_NOTES_PER_CUSTOMER })}
        </AText>
        {filters.length > 0 && (
          <FilterRow>
            <FilterChip
              label={t('clientNotes.filterAll')}
              selected={filter === null}
              onPress={() => setFilter(null)}
            />
            {filters.map((category) => (
              <FilterChip
                key={category}
                label={category}
                selected={filter === category}
                onPress={() => setFilter(category)}
              />
            ))}
          </FilterRow>
        )}
        {shown.length === 0 && <EmptyList>{t('clientNotes.empty', { name: customerName })}</EmptyList>}
        <View style={styles.grid}>
          {shown.map((note) => (
            <NoteCard
              key={note.id}
              note={note}
              author={notes.authorOf(note)}
              onPress={() => notes.edit(note)}
              onLongPress={() => notes.archive(note)}
            />
          ))}
        </View>
      </ScrollView>
      {notes.error && <Notice>{notes.error}</Notice>}
      <BottomBar>
        <HeroButton
          label={t('clientNotes.addButton')}
          disabled={count >= MAX_NOTES_PER_CUSTOMER}
          onPress={notes.write}
        />
      </BottomBar>
    </>
  );
}

interface NoteCardProps {
  note: CustomerNoteRow;
  author: string;
  onPress: () => void;
  onLongPress: () => void;
}

function NoteCard({ note, author, onPress, onLongPress }: NoteCardProps) {
  const { language } = useTranslation();
  const { bg, pin, text, catBg } = getNoteColor(note.color);
  const foot = `${formatDateMedium(note.created_at, language)} · ${author}`;
  return (
    <Press
      label={[note.title, note.category, note.content, foot].filter(Boolean).join(', ')}
      onPress={onPress}
      onLongPress={onLongPress}
      style={[styles.card, { backgroundColor: bg }]}
    >
      <View style={[styles.pin, { backgroundColor: pin }]} />
      {note.category && (
        <View style={[styles.category, { backgroundColor: catBg }]}>
          <AText w={600} numberOfLines={1} size="small" style={{ color: text }}>
            {note.category}
          </AText>
        </View>
      )}
      <AText w={700} numberOfLines={2} size="body" style={{ color: text }}>
        {note.title}
      </AText>
      <AText numberOfLines={3} size="detail" style={{ lineHeight: 19, color: text }}>
        {note.content}
      </AText>
      <AText size="small" style={{ color: text }}>
        {foot}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  count: { marginHorizontal: 26, marginTop: 14 },
  grid: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    justifyContent: 'space-between',
    // Each note is as long as what is written on it.
    alignItems: 'flex-start',
    rowGap: 12,
    marginHorizontal: 20,
    marginTop: 10,
  },
  // Two in a row; a last one alone keeps its width.
  card: { width: '48%', borderRadius: 18, padding: 14, gap: 6 },
  pin: { position: 'absolute', top: 12, right: 12, width: 10, height: 10, borderRadius: 5 },
  category: {
    alignSelf: 'flex-start',
    maxWidth: '85%',
    borderRadius: 8,
    paddingHorizontal: 8,
    paddingVertical: 3,
  },
});
