import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { Icon } from './icon';
import { icons } from './icons';
import type { AubePalette } from './palettes';
import { Press } from './press';
import { GlassCard } from './screen';
import { Tag, type TagProps } from './tags';
import { AText, ItemName } from './text';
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
  /** Made to be pressed several times in a row. */
  repeats?: boolean;
  onPress: () => void;
}

/** One thing in a list: a customer, a sale, a debt, a way to another screen. */
export function ListRow(row: ListRowProps) {
  const { picture, title, subtitle, tags = [], children, amount, note, card, wraps } = row;
  const { palette } = useAube();
  const texts = [title, subtitle, amount, note, ...tags.map((tag) => tag.label)];
  const Title = wraps ? AText : ItemName;
  const content = (
    <>
      {picture}
      <View style={styles.texts}>
        <View style={styles.titleLine}>
          <Title w={600} size="item" style={{ flex: 1 }}>
            {title}
          </Title>
          {note && !amount && !row.end ? (
            <AText size="caption" style={{ color: palette.muted }}>
              {note}
            </AText>
          ) : null}
        </View>
        {subtitle ? (
          <AText numberOfLines={wraps ? undefined : 1} size="detail" style={{ color: palette.muted }}>
            {subtitle}
          </AText>
        ) : null}
        {children}
        {tags.length > 0 && (
          <View style={styles.tags}>
            {tags.map((tag) => (
              <Tag key={tag.label} {...tag} />
            ))}
          </View>
        )}
      </View>
      {rowEnd(row, palette)}
    </>
  );
  return (
    <Press
      label={row.label ?? texts.filter(Boolean).join(', ')}
      selected={row.selected}
      disabled={row.disabled}
      repeats={row.repeats}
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

function rowEnd({ end, amount, amountStyle, note }: ListRowProps, palette: AubePalette): ReactNode {
  if (note && !amount && !end) return null;
  if (!end && !amount && !note) {
    return end === undefined ? <Icon d={icons.forward} color={palette.muted} size={18} stroke={2} /> : null;
  }
  return (
    <View style={styles.end}>
      {end && <View>{end}</View>}
      {amount && (
        <AText w={700} size="item" style={[{ color: palette.brand }, amountStyle]}>
          {amount}
        </AText>
      )}
      {note && (
        <AText numberOfLines={1} size="caption" style={{ color: palette.muted }}>
          {note}
        </AText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  inCard: { minHeight: 62, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 14 },
  card: { borderRadius: 22, flexDirection: 'row', alignItems: 'center', gap: 12 },
  texts: { flex: 1, gap: 2 },
  titleLine: { flexDirection: 'row', alignItems: 'baseline', gap: 10 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', gap: 6, marginTop: 4 },
  end: { alignItems: 'flex-end', maxWidth: '45%' },
});
