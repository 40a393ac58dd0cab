/*
 * Draws a title that folds and unfolds a list below it. One number drives it all: limit, how many
 * items may show. Pressing the title switches it between the folded and the first unfolded size,
 * the button at the end raises it, and both the arrow and the count of hidden items are worked out
 * from it on each draw.
 */
import { Fragment, type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';

const FEW = 2;
/**
 * Must stay above FEW: the list counts as unfolded when limit > FEW, so with an equal value the
 * title could no longer unfold it.
 */
const FIRST = 7;
const MORE = 5;

interface CollapsibleReviewsListProps<Item> {
  title: string;
  items: readonly Item[];
  keyExtractor: (item: Item, index: number) => string;
  renderItem: (item: Item) => ReactNode;
  emptyText?: string;
  titleColor?: string;
  chevronColor?: string;
  moreTextColor?: string;
}

/** Reviews under a title: two of them, and more on demand. */
export function CollapsibleReviewsList<Item>({
  title,
  items,
  keyExtractor,
  renderItem,
  emptyText,
  titleColor = '#1C1C1E',
  chevronColor = '#8E8E93',
  moreTextColor = '#0F6E56',
}: CollapsibleReviewsListProps<Item>) {
  const { t } = useTranslation();
  const [limit, setLimit] = useState(FEW);
  // With 20 items the title takes limit from 2 to 7, the button then to 12, 17 and 22, and the
  // title again back to 2.
  const expanded = limit > FEW;
  // Goes to zero or below once limit passes the length, as 20 - 22 = -2, so the button asks for
  // more than 0.
  const hidden = items.length - limit;
  return (
    <View>
      <Press
        label={title}
        aria-expanded={expanded}
        onPress={() => setLimit(expanded ? FEW : FIRST)}
        style={styles.header}
      >
        <AText w={700} size="item" style={[styles.title, { color: titleColor }]}>
          {title}
        </AText>
        <Icon d={expanded ? icons.up : icons.down} color={chevronColor} size={20} />
      </Press>
      {items.length === 0 && emptyText && (
        <AText size="body" style={{ color: chevronColor }}>
          {emptyText}
        </AText>
      )}
      {items.slice(0, limit).map((item, index) => (
        <Fragment key={keyExtractor(item, index)}>{renderItem(item)}</Fragment>
      ))}
      {expanded && hidden > 0 && (
        <Press
          repeats
          label={t('reviews.showMore', { count: hidden })}
          onPress={() => setLimit(limit + MORE)}
          style={styles.more}
        >
          <AText w={600} style={{ color: moreTextColor }}>
            {t('reviews.showMore', { count: hidden })}
          </AText>
        </Press>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  header: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
  title: { flex: 1 },
  more: { minHeight: 48, alignItems: 'center', justifyContent: 'center' },
});
