/*
 * Draws the two parts that reviews share: a line with initials in a disc beside the name, and a
 * row of five stars. Neither keeps state, and both turn a missing name or an unusable rating into
 * something that can be drawn.
 */
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { initialsOf } from '@/services/initial';
import { AText } from '@/ui/text';

interface ReviewerProps {
  name?: string | null;
  ink?: string;
  soft: string;
  softInk: string;
}

/** Who has written a review. */
export function Reviewer({ name, ink = '#14231E', soft, softInk }: ReviewerProps) {
  const { t } = useTranslation();
  // A name of blanks becomes '' too, which then picks the anonymous label and the lighter weight.
  const shown = (name ?? '').trim();
  return (
    <View style={{ flexDirection: 'row', alignItems: 'center', gap: 10 }}>
      <View
        aria-hidden
        style={{
          width: 36,
          height: 36,
          borderRadius: 18,
          alignItems: 'center',
          justifyContent: 'center',
          backgroundColor: soft,
        }}
      >
        <AText w={700} size="detail" allowFontScaling={false} style={{ color: softInk }}>
          {initialsOf(shown)}
        </AText>
      </View>
      <AText w={shown ? 600 : 500} size="message" numberOfLines={1} style={{ flex: 1, color: ink }}>
        {shown || t('boutique.anonymousReviewer')}
      </AText>
    </View>
  );
}

/** Five stars, as many of them gold as the rating says. */
export function Stars({ rating, emptyColor }: { rating: number; emptyColor: string }) {
  // Held to 0..5, as repeat throws on a negative count: 4.5 gives 5, 3.4 gives 3, 7 gives 5, and
  // NaN falls to 0.
  const full = Math.min(5, Math.max(0, Math.round(Number(rating)) || 0));
  return (
    <AText role="img" aria-label={`${full} / 5`} size="message" style={{ color: GOLD, letterSpacing: 1 }}>
      {'★'.repeat(full)}
      <AText style={{ color: emptyColor }}>{'★'.repeat(5 - full)}</AText>
    </AText>
  );
}

/**
 * Stars stands above this and may still use it: it reads the value when drawn, after the module
 * has run.
 */
export const GOLD = '#E0A93B';
