import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { Icon } from './icon';
import { icons } from './icons';
import { Press } from './press';
import { GlassCard } from './screen';
import { Tag, type TagProps } from './tags';
import { AText, getTextScale, ItemName, longestWord } from './text';
import { useAube } from './theme';

interface ListRowProps {
  /** An icon badge, an avatar, a photo. */
  picture?: ReactNode;
  title: string;
  subtitle?: string | null;
  /** Under them, such as "Payé"; a further line can be a child. */
  tags?: Omit<TagProps, 'style'>[];
  children?: ReactNode;
  /** At the right, ready to read: "12 500 F", with a small date or unit under it. */
  amount?: string;
  amountStyle?: StyleProp<TextStyle>;
  note?: string | null;
  /** At the right of the title, where the lines under it need the whole width. */
  tag?: TagProps;
  /** Anything else at the right, over the amount. When there is neither, an arrow says that the row leads on. */
  end?: ReactNode;
  /** What a screen reader says, where the row's own texts, one after another, would not do. */
  label?: string;
  /** A card of its own, in a `LongList`; without it the row stands in a `ListCard` or a `LongListCard`. */
  card?: boolean;
  /** Title and second line take the lines they need: for menus. Names of things keep to one. */
  wraps?: boolean;
  selected?: boolean;
  disabled?: boolean;
  onPress: () => void;
}

/**
 * One thing in a list: a customer, a sale, a debt, a way to another screen. What stands at the right shares the first
 * two lines, so that the others have the whole width: on a narrow phone they need it.
 */
export function ListRow(row: ListRowProps) {
  const { picture, title, subtitle, tags = [], children, tag, end, amount, note, card, wraps } = row;
  const { palette } = useAube();
  const texts = [title, tag?.label, subtitle, amount, note, ...tags.map(({ label }) => label)];
  const Title = wraps ? AText : ItemName;
  const shownAmount = amount && (
    <AText w={700} size="item" style={[{ color: palette.brand }, row.amountStyle]}>
      {amount}
    </AText>
  );
  const shownNote = note && (
    <AText size="caption" style={{ color: palette.muted }}>
      {note}
    </AText>
  );
  /** Names of one line lose their middle, all others keep their words. */
  const isWhole = wraps || getTextScale() > 1;
  const leadsOn = end === undefined && !tag && !amount && !note;
  /** Without a second line for the note, amount and note stand at the right of the whole row. */
  const isApart = Boolean(end) || Boolean(amount && note && !subtitle);
  const content = (
    <>
      {picture}
      <View style={styles.texts}>
        <View style={[styles.line, isWhole && styles.wrapped]}>
          <Title
            w={600}
            size="item"
            style={isWhole ? [styles.word, { flexBasis: longestWord(title, 'item') }] : styles.fill}
          >
            {title}
          </Title>
          {!isApart && (shownAmount || shownNote)}
          {tag && <Tag {...tag} />}
        </View>
        {Boolean(subtitle) && (
          <View style={styles.line}>
            <AText
              numberOfLines={wraps ? undefined : 1}
              size="detail"
              style={[styles.fill, { color: palette.muted }]}
            >
              {subtitle}
            </AText>
            {!isApart && amount && shownNote}
          </View>
        )}
        {children}
        {tags.length > 0 && (
          <View style={styles.tags}>
            {tags.map((tag) => (
              <Tag key={tag.label} {...tag} />
            ))}
          </View>
        )}
      </View>
      {isApart && (
        <View style={styles.end}>
          {end && <View>{end}</View>}
          {shownAmount}
          {shownNote}
        </View>
      )}
      {leadsOn && <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} />}
    </>
  );
  return (
    <Press
      label={row.label ?? texts.filter(Boolean).join(', ')}
      selected={row.selected}
      disabled={row.disabled}
      onPress={row.onPress}
      style={!card && styles.inCard}
    >
      {card ? (
        <GlassCard pad={picture ? [12, 14] : [14, 16]} mt={10} style={styles.card}>
          {content}
        </GlassCard>
      ) : (
        content
      )}
    </Press>
  );
}

const styles = StyleSheet.create({
  inCard: { minHeight: 62, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 14 },
  card: { borderRadius: 22, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  line: { flexDirection: 'row', alignItems: 'center', columnGap: 10 },
  fill: { flex: 1 },
  // An amount that leaves no room for a long word goes below it.
  wrapped: { flexWrap: 'wrap', justifyContent: 'flex-end' },
  word: { flexGrow: 1, flexShrink: 1 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginTop: 4 },
  end: { alignItems: 'flex-end', maxWidth: '45%' },
});
