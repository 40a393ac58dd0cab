import type { Ref } from 'react';
import { FlatList, type FlatListProps } from 'react-native';

export interface LongListProps<Item> extends FlatListProps<Item> {
  ref?: Ref<FlatList<Item>>;
}

/** Missing in the toolkit's types: without it each render of a screen draws all rows of its list again. */
const onlyChangedRows: object = { strictMode: true };

/**
 * A list that can grow: draws only what is in view. A press reaches its rows also while the keyboard is open.
 * Rows stay as they are while what `renderItem` uses is the same: take `add` out of a hook's record, not the record.
 */
export const LongList = <Item,>(list: LongListProps<Item>) => (
  // By default ten screens above and ten below are drawn, anew at each letter of a search.
  <FlatList keyboardShouldPersistTaps="handled" windowSize={5} {...onlyChangedRows} {...list} />
);
