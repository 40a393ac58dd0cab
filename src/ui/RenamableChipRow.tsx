/*
 * Draws a wrapping row of chips that can be toggled, renamed in a bottom sheet and, if the caller
 * allows it, extended through an inline input. The row stores no items: toggles, new names and new
 * words go out through callbacks, and the chips change when the caller passes new props. Its own
 * state is only what is being edited at the moment. Both inputs share `useNameInput`, which trims
 * the text, waits for the caller's save and closes after success. A save that fails has to throw
 * or reject, as that is what keeps the input open.
 */
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { BottomSheet } from './BottomSheet';
import { AInput, FieldError, FieldInput } from './fields';
import { Press } from './press';
import { Pill } from './tags';
import { AText } from './text';
import { useAube } from './theme';
import { textSize } from './tokens';
import { useSubmission } from './useSubmission';

interface ExtraChip {
  key: string;
  label: string;
  /** Shown selected unless this is false. */
  selected?: boolean;
  /**
   * Without it the chip is given no press handler.
   */
  onPress?: () => void;
}

interface RenamableChipRowProps {
  /** The chips' texts, which are also their identity. The caller changes them in `onRename` and `onAdd`. */
  items: readonly string[];
  /**
   * Matched to `items` by exact text; an entry that matches none of them has no effect.
   */
  selectedItems: readonly string[];
  onToggle: (item: string) => void;
  /**
   * Gets the trimmed, non-empty name, even if it equals the old one. A returned promise is awaited
   * before the sheet closes.
   */
  onRename: (from: string, to: string) => unknown;
  onRenamed?: () => void;
  /** What the sheet for the new name is called, where "Renommer" would not say enough. */
  renameTitle?: string;
  /** Without it no chip can be added. */
  onAdd?: (item: string) => unknown;
  /**
   * Called after the input has closed, and not for a blank text or a failed save.
   */
  onAdded?: () => void;
  /** Told what stands in the input of a new chip, not confirmed yet: a form that is saved can take it along. */
  onType?: (text: string) => void;
  addPlaceholder?: string;
  /** Fixed chips before the items. */
  extraChips?: readonly ExtraChip[];
}

/** Choices that the user can also rename, by a long press, and extend. */
export function RenamableChipRow({
  items,
  selectedItems,
  onToggle,
  onRename,
  onRenamed,
  renameTitle,
  onAdd,
  onAdded,
  onType,
  addPlaceholder,
  extraChips = [],
}: RenamableChipRowProps) {
  // The text of the chip being renamed, or null while no sheet is open. It is compared with null,
  // so an empty text would still count as an item.
  const [renaming, setRenaming] = useState<string | null>(null);
  return (
    <View style={styles.row}>
      {extraChips.map(({ key, label, selected, onPress }) => (
        <Pill key={key} label={label} selected={selected !== false} onPress={onPress} />
      ))}
      {items.map((item) => (
        <Pill
          key={item}
          label={item}
          selected={selectedItems.includes(item)}
          onPress={() => onToggle(item)}
          onLongPress={() => setRenaming(item)}
        />
      ))}
      {onAdd && <AddChip placeholder={addPlaceholder} onAdd={onAdd} onAdded={onAdded} onType={onType} />}
      {renaming !== null && (
        <RenameSheet
          item={renaming}
          title={renameTitle}
          onRename={(name) => onRename(renaming, name)}
          onRenamed={onRenamed}
          onClose={() => setRenaming(null)}
        />
      )}
    </View>
  );
}

/**
 * Hands a typed name to `save`, once at a time, and calls `close` when it is saved or empty.
 * After a failure the input stays open with its text and the reason.
 */
function useNameInput(first: string, save: (name: string) => unknown, close: () => void, saved?: () => void) {
  // `first` counts only at mount. Both users of this hook are unmounted on closing, so the next
  // opening starts from a fresh text.
  const [text, setText] = useState(first);
  const { error, submit } = useSubmission();
  const confirm = () =>
    submit(async () => {
      // The order matters: if `save` throws, neither `close` nor `saved` runs. On success the
      // input closes first and `saved` follows. "  Palette " is saved as "Palette", while "   "
      // becomes empty and just closes.
      const name = text.trim();
      if (name) await save(name);
      close();
      if (name) saved?.();
    });
  return { text, setText, error, confirm };
}

interface AddChipProps {
  placeholder?: string;
  onAdd: (item: string) => unknown;
  onAdded?: () => void;
  onType?: (text: string) => void;
}

/**
 * Swaps the "+" chip for the input. `AddInput` exists only while open, so closing it discards the
 * typed text and runs its cleanup.
 */
function AddChip(props: AddChipProps) {
  const { t } = useTranslation();
  const [open, setOpen] = useState(false);
  if (open) return <AddInput {...props} onClose={() => setOpen(false)} />;
  return <Pill label={`+ ${t('common.add')}`} onPress={() => setOpen(true)} />;
}

/**
 * The return key and the ✓ button share `confirm`. `submitBehavior="submit"` keeps the focus in
 * the input, so the user can go on typing after a failure.
 */
function AddInput({ placeholder, onAdd, onAdded, onType, onClose }: AddChipProps & { onClose: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { text, setText, error, confirm } = useNameInput('', onAdd, onClose, onAdded);
  // An effect event calls the latest `onType` without being a dependency, so a caller may pass a
  // new function on each render without setting off the effects below.
  const tell = useEffectEvent((typed: string) => onType?.(typed));
  // Also runs at mount, reporting the empty text first.
  useEffect(() => tell(text), [text]);
  // On unmount the caller is told that nothing is typed any more. Without this, a form could keep
  // a word that was already added and take it along a second time.
  useEffect(() => () => tell(''), []);
  return (
    <View>
      <View style={[styles.addBox, { backgroundColor: palette.white, borderColor: palette.border }]}>
        <AInput
          autoFocus
          aria-label={placeholder}
          placeholder={placeholder}
          value={text}
          onChangeText={setText}
          onSubmitEditing={confirm}
          submitBehavior="submit"
          style={styles.addInput}
        />
        <Press
          label={t('common.confirm')}
          onPress={confirm}
          hitSlop={5}
          style={[styles.addConfirm, { backgroundColor: palette.brand }]}
        >
          <AText w={700} allowFontScaling={false} style={{ fontSize: 16, color: palette.inkButton.fg }}>
            ✓
          </AText>
        </Press>
      </View>
      <FieldError>{error}</FieldError>
    </View>
  );
}

interface RenameSheetProps {
  item: string;
  title?: string;
  onRename: (name: string) => unknown;
  onRenamed?: () => void;
  onClose: () => void;
}

/**
 * Starts with the current name in the input. Cancelling calls `onClose` directly, so nothing is
 * saved; confirming an emptied input closes the sheet without renaming too.
 */
function RenameSheet({ item, title: given, onRename, onRenamed, onClose }: RenameSheetProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { text, setText, error, confirm } = useNameInput(item, onRename, onClose, onRenamed);
  // Serves as the visible heading and as the input's accessible label.
  const title = given ?? t('catalogue.renameChip');
  return (
    <BottomSheet visible onClose={onClose}>
      <AText w={700} accessibilityRole="header" style={styles.sheetTitle}>
        {title}
      </AText>
      <FieldInput
        autoFocus
        aria-label={title}
        value={text}
        onChangeText={setText}
        onSubmitEditing={confirm}
        submitBehavior="submit"
        error={error}
      />
      <Press
        label={t('common.confirm')}
        onPress={confirm}
        style={[styles.sheetConfirm, { backgroundColor: palette.brand }]}
      >
        <AText w={600} size="lead" style={{ color: palette.inkButton.fg }}>
          {t('common.confirm')}
        </AText>
      </Press>
      <Press label={t('common.cancel')} onPress={onClose} style={styles.sheetCancel}>
        <AText w={600} size="body" style={{ color: palette.muted }}>
          {t('common.cancel')}
        </AText>
      </Press>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'flex-start', gap: 8 },
  addBox: {
    height: 44,
    borderRadius: 22,
    borderWidth: 1.5,
    paddingLeft: 16,
    paddingRight: 4,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
  },
  addInput: { width: 180, paddingVertical: 0, fontSize: textSize.body },
  addConfirm: { width: 34, height: 34, borderRadius: 17, alignItems: 'center', justifyContent: 'center' },
  sheetTitle: { fontSize: textSize.heading, marginBottom: 16 },
  sheetConfirm: {
    minHeight: 56,
    borderRadius: 28,
    marginTop: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  sheetCancel: { minHeight: 48, marginTop: 6, alignItems: 'center', justifyContent: 'center' },
});
