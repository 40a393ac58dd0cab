import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { View } from 'react-native';

export type GlyphName = ComponentProps<typeof Ionicons>['name'];

/**
 * An icon of the icon font, by its name there; the kit's own line icons are drawn by `Icon`.
 * It is a letter to the phone, which must not be read aloud.
 */
export const Glyph = (props: { name: GlyphName; size: number; color: string }) => (
  <View aria-hidden>
    <Ionicons {...props} />
  </View>
);
