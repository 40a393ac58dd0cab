import { StyleSheet, View } from 'react-native';
import type { CustomerNoteRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { MAX_NOTES_PER_CUSTOMER } from '@/services/sales/customerNotes';
import { IconBadge } from '@/ui/badges';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { getNoteColor } from '@/ui/tokens';

const SHOWN = 3;

/** How many notes there are about the customer, and what they are about. */
export function NotesCard({ notes, onPress }: { notes: CustomerNoteRow[]; onPress: () => void }) {
  const { t } = useTranslation();
  const categories = [...new Set(notes.flatMap(({ category }) => category || []))].slice(0, SHOWN);
  return (
    <ListCard mt={6}>
      <ListRow
        picture={
          notes.length > 0 ? <Dots notes={notes} /> : <IconBadge d={icons.edit} tone="amber" size={42} />
        }
        title={t('clientNotes.countLabel', { count: notes.length, max: MAX_NOTES_PER_CUSTOMER })}
        subtitle={categories.join(', ') || t('clientDetail.notesCardSubtitle')}
        onPress={onPress}
      />
    </ListCard>
  );
}

const Dots = ({ notes }: { notes: CustomerNoteRow[] }) => (
  <View style={{ flexDirection: 'row' }}>
    {notes.slice(0, SHOWN).map((note, index) => {
      const { bg, pin } = getNoteColor(note.color);
      return (
        <View
          key={note.id}
          style={[styles.dot, { backgroundColor: bg, borderColor: pin }, index > 0 && styles.overlapping]}
        />
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  dot: { width: 28, height: 28, borderRadius: 14, borderWidth: 1 },
  overlapping: { marginLeft: -12 },
});
