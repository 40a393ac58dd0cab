/*
 * Lays out figures with their captions as tiles in one row, coloured from the theme.
 */
import type { ReactNode } from 'react';
import { View } from 'react-native';
import { surfaceStyle } from './shadow';
import { AText, wholeWord } from './text';
import { useAube } from './theme';

/** A few figures side by side. */
export const StatTiles = ({ children }: { children: ReactNode }) => (
  <View style={{ flexDirection: 'row', gap: 10, marginHorizontal: 20, marginTop: 16 }}>{children}</View>
);

/**
 * `flex: 1` gives the tiles in a row equal widths, whatever they hold. `accessible` makes figure
 * and label one element for screen readers. A long value shrinks to stay on its single line
 * instead of wrapping.
 */
export function StatTile({ label, value }: { label: string; value: string | number }) {
  const { palette } = useAube();
  return (
    <View
      accessible
      style={[
        {
          flex: 1,
          alignItems: 'center',
          paddingVertical: 14,
          paddingHorizontal: 6,
          borderRadius: 22,
          backgroundColor: palette.glass,
        },
        surfaceStyle(palette),
      ]}
    >
      <AText w={700} size="figure" numberOfLines={1} adjustsFontSizeToFit style={{ color: palette.brand }}>
        {value}
      </AText>
      <AText
        size="caption"
        {...wholeWord(label)}
        style={{ textAlign: 'center', color: palette.muted, marginTop: 2 }}
      >
        {label}
      </AText>
    </View>
  );
}
