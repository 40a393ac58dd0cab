import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';

export type GlyphName = ComponentProps<typeof Ionicons>['name'];

/** An icon of the icon font, by its name there. The kit's own line icons are drawn by `Icon`. */
export const Glyph = Ionicons;
