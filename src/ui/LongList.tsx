import { type Ref, useState } from 'react';
import { FlatList, type FlatListProps, type NativeScrollEvent } from 'react-native';

export interface LongListProps<Item> extends FlatListProps<Item> {
  ref?: Ref<FlatList<Item>>;
}

/** Missing in the toolkit's types: without it each render of a screen draws all rows of its list again. */
const onlyChangedRows: object = { strictMode: true };

/**
 * A list that can grow: draws only what is in view. A press reaches its rows also while the keyboard is open.
 * Rows stay as they are while what `renderItem` uses is the same: take `add` out of a hook's record, not the record.
 */
export function LongList<Item>(list: LongListProps<Item>) {
  const [isFarDown, setFarDown] = useState(false);
  return (
    <FlatList
      keyboardShouldPersistTaps="handled"
      // By default ten screens above and ten below are drawn, anew at each letter of a search.
      windowSize={5}
      onScroll={({ nativeEvent }) => setFarDown(isHalfAScreenDown(nativeEvent))}
      // What others add above doesn't push away what is being read. Near the top, where the filters are, it would follow
      // a row that a filter has moved.
      maintainVisibleContentPosition={isFarDown ? { minIndexForVisible: 0 } : undefined}
      {...onlyChangedRows}
      {...list}
    />
  );
}

const isHalfAScreenDown = ({ contentOffset, layoutMeasurement }: NativeScrollEvent): boolean =>
  contentOffset.y > layoutMeasurement.height / 2;
