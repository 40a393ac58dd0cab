/*
 * Draws one journal entry as a row that can unfold. `describe` turns the entry into finished texts
 * and a few tokens, and the tables here turn those tokens into badges, tag tones and colours. The
 * row keeps no state: whether it is open, and what a press changes, is up to the caller.
 */
import { StyleSheet, View } from 'react-native';
import type { BalanceJournalEntry } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { Tag, type TagTone } from '@/ui/tags';
import { AText, longestWord } from '@/ui/text';
import { useAube } from '@/ui/theme';
import type { SwatchTone } from '@/ui/tokens';
import { describe, type JournalRow } from './journal';

/**
 * Needs a look for each icon that `JournalRow` allows, so a new icon there won't compile until it
 * has one here.
 */
const BADGES: Record<JournalRow['icon'], { d: string; tone: SwatchTone }> = {
  in: { d: 'M12 4v11|M6 10l6 6 6-6|M5 20h14', tone: 'green' },
  out: { d: 'M12 20V9|M6 14l6-6 6 6|M5 4h14', tone: 'blue' },
  failed: { d: icons.close, tone: 'orange' },
  pending: { d: icons.clock, tone: 'amber' },
  zero: { d: icons.clock, tone: 'amber' },
};
const PILLS: Record<'ok' | 'neutral' | 'fail', TagTone> = { ok: 'green', neutral: 'amber', fail: 'red' };

/**
 * `onPress` should toggle the line; it is called only for entries that have something to unfold.
 */
interface JournalLineProps {
  entry: BalanceJournalEntry;
  isOpen: boolean;
  onPress: () => void;
}

/** One entry; a press shows how its amount was reached. */
export function JournalLine({ entry, isOpen, onPress }: JournalLineProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { title, sub, amount, amountKind, icon, pill, rows, note } = describe(entry, t);
  // A wallet transfer has neither rows nor a note, so it is read out as plain text and can't be
  // pressed. An opening entry has only a note, and that is enough.
  const canOpen = rows.length > 0 || note !== undefined;
  const colors = { pos: palette.brand, out: palette.red.accent, zero: palette.muted };
  // Empty parts are dropped from the spoken label, which then reads like "Vente en ligne, 5 janv,
  // 14:03, +950 F". The text column starts at the width of the title's longest word; when the
  // amount no longer fits beside it, it wraps below and `marginLeft: 'auto'` keeps it on the
  // right.
  return (
    <Press
      label={[title, sub, `${amount} F`, pill?.text].filter(Boolean).join(', ')}
      role={canOpen ? 'button' : 'text'}
      aria-expanded={canOpen ? isOpen : undefined}
      onPress={canOpen ? onPress : undefined}
      style={styles.row}
    >
      <View style={styles.head}>
        <IconBadge {...BADGES[icon]} size={42} />
        <View style={[styles.texts, { flexBasis: longestWord(title, 'body') }]}>
          <AText w={600} size="body">
            {title}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {sub}
          </AText>
          {pill && <Tag label={pill.text} tone={PILLS[pill.kind]} style={styles.pill} />}
        </View>
        <AText w={700} size="body" style={{ marginLeft: 'auto', color: colors[amountKind] }}>
          {`${amount} F`}
        </AText>
      </View>
      {isOpen && (
        <View style={[styles.details, { borderColor: palette.hairline }]}>
          {rows.map(({ label, value, kind }) => {
            // Both colour and flag: null for rows other than the total, which then use their own
            // weights and colours. Labels serve as keys, so they must differ within one entry.
            const total = kind === 'total' ? palette.brand : null;
            return (
              <View key={label} style={styles.detail}>
                <AText
                  w={total ? 700 : 400}
                  size="detail"
                  style={[styles.label, { color: total ?? palette.muted }]}
                >
                  {label}
                </AText>
                <AText
                  w={total ? 700 : 500}
                  size="detail"
                  style={{ color: total ?? (kind === 'neg' ? palette.red.accent : palette.ink) }}
                >
                  {value}
                </AText>
              </View>
            );
          })}
          {note && (
            <AText size="detail" style={[styles.note, { color: palette.muted }]}>
              {note}
            </AText>
          )}
        </View>
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { paddingVertical: 12 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 12 },
  texts: { flexGrow: 1, flexShrink: 1, gap: 2 },
  pill: { alignSelf: 'flex-start', marginTop: 4 },
  details: { marginTop: 10, paddingTop: 8, borderTopWidth: 1 },
  detail: { flexDirection: 'row', gap: 12, paddingVertical: 4 },
  label: { flex: 1 },
  note: { marginTop: 8, lineHeight: 20 },
});
