import { createContext, type ReactNode, useContext, useState } from 'react';
import { ActivityIndicator, Image, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import type { PublicBoutiqueArticle } from '@/api/shop';
import { initialOf } from '@/services/initial';
import { DiagonalFill } from '@/ui/gradient';
import { Press, type PressProps } from '@/ui/press';
import { AText, type ATextProps, wholeWord } from '@/ui/text';
import { pictureGround } from '@/ui/tokens';
import { VISAGES, type Visage } from '../visages';

const LookContext = createContext(VISAGES.cristal);

/** Everything inside is drawn in the look of the shop, whatever the app's theme. */
export const Look = ({ look, children }: { look: Visage; children: ReactNode }) => (
  <LookContext value={look}>{children}</LookContext>
);

export const useLook = (): Visage => useContext(LookContext);

interface LookTextProps extends ATextProps {
  tone?: 'ink' | 'muted' | 'accent' | 'softInk' | 'gradInk';
}

export function LookText({ tone = 'ink', style, ...text }: LookTextProps) {
  const look = useLook();
  return <AText {...text} style={[{ color: look[tone] }, style]} />;
}

export function LookCard({ children, style }: { children: ReactNode; style?: StyleProp<ViewStyle> }) {
  const look = useLook();
  return (
    <View style={[styles.card, { backgroundColor: look.card, borderColor: look.cardBorder }, style]}>
      {children}
    </View>
  );
}

/** The small capitals over a part of a card. */
export const PartLabel = ({ children }: { children: string }) => (
  <LookText w={600} size="small" tone="muted" aria-label={children} style={{ letterSpacing: 1.2 }}>
    {children.toUpperCase()}
  </LookText>
);

interface LookButtonProps extends Omit<PressProps, 'style' | 'children'> {
  /** The main buttons stand on the look's gradient, the others on its soft colour. */
  main?: boolean;
  loading?: boolean;
  /** Shown before the text. */
  icon?: ReactNode;
  large?: boolean;
  style?: StyleProp<ViewStyle>;
}

export function LookButton({
  main = false,
  loading = false,
  large = false,
  icon,
  disabled,
  style,
  ...press
}: LookButtonProps) {
  const look = useLook();
  const tone = main ? 'gradInk' : 'softInk';
  return (
    <Press
      {...press}
      aria-busy={loading}
      disabled={disabled || loading}
      style={[
        styles.button,
        { minHeight: large ? 58 : 44, backgroundColor: main ? look.grad[0] : look.soft },
        disabled && { opacity: 0.45 },
        loading && { opacity: 0.6 },
        style,
      ]}
    >
      {main && <DiagonalFill colors={look.grad} flat={look.grad[0]} />}
      {loading ? (
        <ActivityIndicator color={look[tone]} />
      ) : (
        <>
          {icon}
          <LookText
            w={600}
            size={large ? 'lead' : 'message'}
            tone={tone}
            {...wholeWord(press.label)}
            style={{ flexShrink: 1, textAlign: 'center' }}
          >
            {press.label}
          </LookText>
        </>
      )}
    </Press>
  );
}

const PICTURE_GROUNDS = [
  ['#FFD3B8', '#FF8A5B'],
  ['#F28B78', '#C8452D'],
  ['#F5D27A', '#E0A93B'],
  ['#BFEBD7', '#2BD0A0'],
  ['#B9C9F5', '#5C7BE0'],
  ['#FFC9DC', '#FF5C98'],
] as const;

interface ArticlePhotoProps {
  article: Pick<PublicBoutiqueArticle, 'name' | 'photo_uri'>;
  /** Where the article stands in its list: neighbours without a photo have different colours. */
  position?: number;
  letterSize: number;
  /** The colour of the letter, which then stands on a plain light ground. */
  plain?: string;
}

/** Fills its parent with the article's photo; without one, or while the line is dead, with its first letter. */
export function ArticlePhoto({ article, position = 0, letterSize, plain }: ArticlePhotoProps) {
  const { name, photo_uri: uri } = article;
  const [failed, setFailed] = useState<string | null>(null);
  if (uri && failed !== uri) {
    return (
      <Image
        source={{ uri }}
        resizeMethod="resize"
        onError={() => setFailed(uri)}
        style={[StyleSheet.absoluteFill, { backgroundColor: pictureGround }]}
      />
    );
  }
  const ground = PICTURE_GROUNDS[position % PICTURE_GROUNDS.length]!;
  return (
    <View style={[StyleSheet.absoluteFill, styles.center]}>
      {plain ? (
        <View style={[StyleSheet.absoluteFill, { backgroundColor: '#EEF0EA' }]} />
      ) : (
        <DiagonalFill colors={ground} flat={ground[1]} />
      )}
      <AText w={700} allowFontScaling={false} style={{ fontSize: letterSize, color: plain ?? '#FFFFFF' }}>
        {initialOf(name)}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: 22, borderWidth: 1, padding: 16 },
  center: { alignItems: 'center', justifyContent: 'center' },
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: 30,
    paddingHorizontal: 16,
    paddingVertical: 8,
    overflow: 'hidden',
  },
});
