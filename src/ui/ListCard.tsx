import { Children, type ReactElement, type ReactNode } from 'react';
import { type ListRenderItemInfo, View } from 'react-native';
import { LongList, type LongListProps } from './LongList';
import { GlassCard } from './screen';
import { surfaceStyle } from './shadow';
import { useAube } from './theme';

/** A card whose rows are parted by thin lines; for lists so short that they are drawn whole. */
export function ListCard({ children, mt }: { children: ReactNode; mt?: number }) {
  const { palette } = useAube();
  return (
    <GlassCard pad={[4, 16]} mt={mt}>
      {Children.toArray(children).map((row, index) => (
        <View key={index} style={index > 0 && { borderTopWidth: 1, borderTopColor: palette.hairline }}>
          {row}
        </View>
      ))}
    </GlassCard>
  );
}

interface LongListCardProps<Item> extends LongListProps<Item> {
  data: readonly Item[];
  renderItem: (row: ListRenderItemInfo<Item>) => ReactElement;
}

/** A `ListCard` for what can grow: a `LongList` in which each row draws its own slice of the card. */
export function LongListCard<Item>({ renderItem, ...list }: LongListCardProps<Item>) {
  const last = list.data.length - 1;
  return (
    <LongList
      {...list}
      renderItem={(row) => (
        <CardSlice isFirst={row.index === 0} isLast={row.index === last}>
          {renderItem(row)}
        </CardSlice>
      )}
    />
  );
}

interface CardSliceProps {
  isFirst: boolean;
  isLast: boolean;
  children: ReactNode;
}

/** One row with its part of the card, for a `LongList` that holds several cards. */
export function CardSlice({ isFirst, isLast, children }: CardSliceProps) {
  const { palette } = useAube();
  return (
    <View
      style={[
        { marginHorizontal: 20, paddingHorizontal: 16, backgroundColor: palette.glass },
        surfaceStyle(palette),
        isFirst
          ? { marginTop: 14, paddingTop: 4, borderTopLeftRadius: 26, borderTopRightRadius: 26 }
          : { borderTopWidth: 0 },
        isLast
          ? { paddingBottom: 4, borderBottomLeftRadius: 26, borderBottomRightRadius: 26 }
          : { borderBottomWidth: 0 },
      ]}
    >
      <View style={!isFirst && { borderTopWidth: 1, borderTopColor: palette.hairline }}>{children}</View>
    </View>
  );
}
