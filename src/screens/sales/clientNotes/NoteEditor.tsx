import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Press } from '@/ui/press';
import { RenamableChipRow } from '@/ui/RenamableChipRow';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { getNoteColor, type NoteColorName, noteColors } from '@/ui/tokens';
import type { ClientNotes } from './useClientNotes';

const COLORS: Record<NoteColorName, TextKey> = {
  citron: 'clientNotes.colorCitron',
  peche: 'clientNotes.colorPeche',
  rose: 'clientNotes.colorRose',
  lavande: 'clientNotes.colorLavande',
  menthe: 'clientNotes.colorMenthe',
  ciel: 'clientNotes.colorCiel',
};

const SUGGESTED = [
  'clientNotes.categoryPreferences',
  'clientNotes.categorySize',
  'clientNotes.categoryPayment',
  'clientNotes.categoryOther',
] as const;

interface NoteEditorProps {
  notes: ClientNotes;
  draft: NonNullable<ClientNotes['draft']>;
}

/** Writes a note, or changes one. */
export function NoteEditor({ notes, draft }: NoteEditorProps) {
  const { t } = useTranslation();
  const { change } = notes;
  return (
    <AubeScreen>
      <AubeHeader
        title={t(draft.opened ? 'clientNotes.editTitle' : 'clientNotes.newTitle')}
        screen="ClientNotes"
        onBack={notes.close}
      />
      <FormFrame
        error={notes.error}
        bar={
          <HeroButton
            label={t('common.save')}
            disabled={!notes.canSave}
            loading={notes.busy}
            onPress={notes.save}
          />
        }
      >
        <GlassCard pad={[8, 18, 20, 18]}>
          <Field
            label={t('clientNotes.titleLabel')}
            placeholder={t('clientNotes.titlePlaceholder')}
            value={draft.title}
            onChangeText={(title) => change({ title })}
          />
          <FormLabel>{t('clientNotes.colorLabel')}</FormLabel>
          <View style={styles.swatches}>
            {(Object.keys(noteColors) as NoteColorName[]).map((color) => (
              <Swatch
                key={color}
                label={t(COLORS[color])}
                color={color}
                selected={draft.color === color}
                onPress={() => change({ color })}
              />
            ))}
            <Swatch
              label={t('clientNotes.colorNone')}
              selected={!draft.color}
              onPress={() => change({ color: null })}
            />
          </View>
          <CategoryChoice notes={notes} category={draft.category} />
          <Field
            multiline
            label={t('clientNotes.contentLabel')}
            placeholder={t('clientNotes.contentPlaceholder')}
            value={draft.content}
            onChangeText={(content) => change({ content })}
          />
        </GlassCard>
      </FormFrame>
    </AubeScreen>
  );
}

/** The categories of the business, which a long press renames, then those that the app suggests. */
function CategoryChoice({ notes, category }: { notes: ClientNotes; category: string }) {
  const { t } = useTranslation();
  const { categories, change } = notes;
  const toggle = (name: string) => change({ category: name === category ? '' : name });
  const suggested = SUGGESTED.map((key) => t(key)).filter((name) => !categories.includes(name));
  const isOwn = category !== '' && !categories.includes(category) && !suggested.includes(category);
  const others = isOwn ? [...suggested, category] : suggested;
  return (
    <>
      <FormLabel>{t('clientNotes.categoryLabel')}</FormLabel>
      {categories.length > 0 && (
        <View style={{ marginBottom: 8 }}>
          <RenamableChipRow
            items={categories}
            selectedItems={[category]}
            onToggle={toggle}
            onRename={notes.renameCategory}
            renameTitle={t('clientNotes.renameCategory')}
          />
        </View>
      )}
      <RenamableChipRow
        items={[]}
        selectedItems={[]}
        onToggle={toggle}
        onRename={notes.renameCategory}
        onAdd={(name) => change({ category: name })}
        onType={notes.setTypedCategory}
        addPlaceholder={t('clientNotes.categoryPlaceholder')}
        extraChips={others.map((name) => ({
          key: name,
          label: name,
          selected: name === category,
          onPress: () => toggle(name),
        }))}
      />
    </>
  );
}

interface SwatchProps {
  label: string;
  color?: NoteColorName;
  selected: boolean;
  onPress: () => void;
}

function Swatch({ label, color, selected, onPress }: SwatchProps) {
  const { bg, pin } = getNoteColor(color);
  return (
    <Press
      label={label}
      selected={selected}
      onPress={onPress}
      hitSlop={4}
      style={[styles.swatch, { backgroundColor: bg, borderColor: selected ? pin : 'transparent' }]}
    >
      {selected && <View style={[styles.dot, { backgroundColor: pin }]} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  // All in one line, also on a narrow phone.
  swatches: {
    maxWidth: 330,
    flexDirection: 'row',
    flexWrap: 'wrap',
    rowGap: 10,
    justifyContent: 'space-between',
  },
  swatch: {
    width: 38,
    height: 38,
    borderRadius: 19,
    borderWidth: 2.5,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 10, height: 10, borderRadius: 5 },
});
