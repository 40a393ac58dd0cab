import { LinearGradient } from 'expo-linear-gradient';
import { type ReactNode, useState } from 'react';
import { Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { ArticleRow } from '@/db/rows';
import { DiagonalFill } from '@/ui/gradient';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { useAube } from '@/ui/theme';

const FILLS = {
  PRODUCT: ['#1FB38A', '#0B5C47'],
  SERVICE: ['#7FA6FF', '#3A5BB5'],
} as const;

interface ArticlePhotoProps {
  article: Pick<ArticleRow, 'article_type' | 'photo_uri'>;
  style: StyleProp<ViewStyle>;
  /** What stands on the picture. */
  children: ReactNode;
}

/** The article's photo, or a coloured field with the drawing of its type. */
export function ArticlePhoto({ article, style, children }: ArticlePhotoProps) {
  const { article_type: type, photo_uri: photo } = article;
  const [unreadable, setUnreadable] = useState<string | null>(null);
  return (
    <View style={[{ overflow: 'hidden' }, style]}>
      {photo && photo !== unreadable ? (
        <>
          <Image
            source={{ uri: photo }}
            onError={() => setUnreadable(photo)}
            style={[StyleSheet.absoluteFill, { width: '100%', height: '100%' }]}
          />
          <Shade />
        </>
      ) : (
        <>
          <DiagonalFill colors={FILLS[type]} flat={FILLS[type][1]} />
          <View style={[StyleSheet.absoluteFill, styles.drawing]}>
            <Icon
              d={type === 'PRODUCT' ? icons.box : icons.tool}
              color="rgba(255, 255, 255, .85)"
              size={96}
              stroke={1.2}
            />
          </View>
        </>
      )}
      {children}
    </View>
  );
}

/** Darkens the foot of a photo, where white text stands. */
function Shade() {
  const { palette } = useAube();
  if (!palette.gradients) return <View style={[styles.shade, { backgroundColor: 'rgba(10, 20, 16, .5)' }]} />;
  return <LinearGradient colors={['rgba(10, 20, 16, 0)', 'rgba(10, 20, 16, .72)']} style={styles.shade} />;
}

const styles = StyleSheet.create({
  shade: { position: 'absolute', left: 0, right: 0, top: '60%', bottom: 0, pointerEvents: 'none' },
  drawing: { maxHeight: 320, alignItems: 'center', justifyContent: 'center', pointerEvents: 'none' },
});
