/*
 * Draws one offer as a card: picture, title, seller, price line and a coloured strip with what the
 * buyer can do. The type of the offer picks a Look, which colours the picture, the price and the
 * strip alike. describePrice turns the offer into finished texts once, and OfferCard uses them
 * twice, in the label of the whole card and in Price. The strip is no button of its own; the card
 * has a single press target.
 */
import { LinearGradient } from 'expo-linear-gradient';
import { Image, StyleSheet, View } from 'react-native';
import type { DiscoveredOpportunity } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { buyerAction } from '@/screens/offers/buyerAction';
import { UsualPrice } from '@/screens/offers/UsualPrice';
import { formatOfferDays } from '@/services/offers/days';
import { OFFER_MARKS } from '@/services/offers/marks';
import { CertificationBadge } from '@/ui/CertificationBadge';
import { formatOneDecimal } from '@/ui/format';
import { DiagonalFill } from '@/ui/gradient';
import type { AubePalette } from '@/ui/palettes';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';

type Offer = DiscoveredOpportunity;

/**
 * The gradient and the accent are the same in every theme, as they lie behind the picture or under
 * white words. Text on the card itself has to suit the theme, so that colour is a function of the
 * palette.
 */
interface Look {
  gradient: readonly [string, string];
  /**
   * Must be six hex digits without transparency: Picture appends two more, so '#B3361F' becomes
   * '#B3361FC7', which is 199 of 255 or about 78 % opaque.
   */
  accent: string;
  /** The accent as the theme writes it on its cards. */
  textColor: (palette: AubePalette) => string;
}

/**
 * RED and GREEN each serve two types, and GREEN is also the fallback for a type without an entry.
 * Both must be defined above LOOKS, which reads them as the module loads.
 */
const RED: Look = { gradient: ['#FBD3CB', '#FFEDE9'], accent: '#B3361F', textColor: ({ red }) => red.accent };
const GREEN: Look = { gradient: ['#BFEBD7', '#DDF4E9'], accent: '#0F6E56', textColor: ({ brand }) => brand };

const LOOKS: Record<Offer['type'], Look> = {
  EVENT: { gradient: ['#FFE9A8', '#FFF6DA'], accent: '#8A5A0B', textColor: ({ amber }) => amber.accent },
  PROMOTION: RED,
  SPECIAL_SALE: RED,
  APPOINTMENT: { gradient: ['#CBDBFF', '#E3EBFF'], accent: '#3A5BB5', textColor: ({ blue }) => blue.tx },
  OPPORTUNITY: GREEN,
  OTHER: GREEN,
};

interface OfferCardProps {
  offer: Offer;
  onPress: () => void;
}

/** One offer of the grid. */
export function OfferCard({ offer, onPress }: OfferCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // The type comes from outside, so at run time it may be one that LOOKS doesn't list; without the
  // fallback, taking accent out of undefined would throw and take the screen down.
  const { accent } = LOOKS[offer.type] ?? GREEN;
  const format = useAmountFormat();
  // The currency is bound here, so describePrice deals with bare values.
  const { price, usual } = describePrice(offer, (value) => format(value, offer.currency));
  // Goes into the label of the card alone, where both prices have to make one phrase. On the card
  // Price shows them side by side.
  const cost = usual ? t('common.insteadOf', { price, usual }) : price;
  return (
    <Press
      label={[offer.title, offer.business_name, cost].filter(Boolean).join(', ')}
      onPress={onPress}
      style={[styles.card, { backgroundColor: palette.glass }, surfaceStyle(palette)]}
    >
      <Picture offer={offer} />
      <View style={styles.texts}>
        <AText w={600} size="body" numberOfLines={2}>
          {offer.title}
        </AText>
        <View style={styles.seller}>
          <AText size="detail" numberOfLines={1} style={{ color: palette.muted, flexShrink: 1 }}>
            {offer.business_name}
          </AText>
          {offer.certification_status === 'CERTIFIED' && <CertificationBadge size={12} />}
        </View>
        <Price offer={offer} price={price} usual={usual} />
      </View>
      <View style={[styles.action, { backgroundColor: accent }]}>
        <AText w={600} size="detail" style={{ color: '#FFFFFF' }}>
          {t(buyerAction(offer.action_type))}
        </AText>
      </View>
    </Press>
  );
}

/**
 * The gradient lies under the photo, so it fills the space when there is none and while one is
 * loading. Over a photo, themes with gradients add a tint that starts halfway down and grows
 * towards the bottom edge, where the distance stands. The mark ignores the font scale because its
 * circle has a fixed size.
 */
function Picture({ offer }: { offer: Offer }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { gradient, accent } = LOOKS[offer.type] ?? GREEN;
  // An empty text here leaves the distance label out altogether.
  const km = formatOneDecimal(offer.distance_km);
  return (
    <View style={styles.picture}>
      <DiagonalFill colors={gradient} flat={gradient[0]} />
      {offer.image_uri && (
        <>
          <Image source={{ uri: offer.image_uri }} resizeMethod="resize" style={StyleSheet.absoluteFill} />
          {palette.gradients && (
            <LinearGradient
              colors={['transparent', `${accent}C7`]}
              locations={[0.5, 1]}
              style={StyleSheet.absoluteFill}
            />
          )}
        </>
      )}
      <View style={styles.mark}>
        <AText allowFontScaling={false} size="body">
          {OFFER_MARKS[offer.type] ?? OFFER_MARKS.OTHER}
        </AText>
      </View>
      {km && (
        <View style={styles.distance}>
          <AText w={600} size="small" style={{ color: '#14231E' }}>
            {t('decouvrir.distanceKm', { km })}
          </AText>
        </View>
      )}
    </View>
  );
}

/** What it costs, or when it is, and where; with the usual price of an article that costs less. */
function describePrice(offer: Offer, amount: (value: number) => string): { price: string; usual?: string } {
  // When an offer has articles, the first one alone sets the price, and the dates, the city and
  // the offer's own price are left out. An article at 800 with an original price of 1000 gives
  // both amounts; without an original price, usual stays undefined and a single amount is shown.
  const item = offer.items?.[0];
  if (item) {
    const usual = item.original_price == null ? undefined : amount(Number(item.original_price));
    return { price: amount(Number(item.price_amount)), usual };
  }
  // The amount is shown when the offer is paid, isn't of the action DEMANDER and has an amount; if
  // one of these fails, its days take the place. A PAID offer without price_amount therefore reads
  // as days and city.
  const price =
    offer.price_type === 'PAID' && offer.action_type !== 'DEMANDER' && offer.price_amount
      ? amount(Number(offer.price_amount))
      : formatOfferDays(offer.date_start, offer.date_end);
  // Empty parts are dropped before joining, so a missing city leaves no dot hanging at the end.
  return { price: [price, offer.business_city].filter(Boolean).join(' · ') };
}

/**
 * Asks about the first article just as describePrice does, and the two tests must stay alike: with
 * an article the text is a bare amount in bold, otherwise it can be days and a city, which need
 * smaller type and up to two lines.
 */
function Price({ offer, price, usual }: { offer: Offer; price: string; usual?: string }) {
  const { palette } = useAube();
  const color = (LOOKS[offer.type] ?? GREEN).textColor(palette);
  if (offer.items?.[0]) {
    return (
      <View style={styles.line}>
        {usual && <UsualPrice>{usual}</UsualPrice>}
        <AText w={700} size="message" style={{ color }}>
          {price}
        </AText>
      </View>
    );
  }
  return (
    <AText w={600} size="detail" numberOfLines={2} style={{ color }}>
      {price}
    </AText>
  );
}

/**
 * The texts take the spare height of the card, which keeps the strip at the bottom when a title is
 * short. Cutting off the overflow gives the picture the round corners of the card.
 */
const styles = StyleSheet.create({
  card: { flex: 1, borderRadius: 22, overflow: 'hidden' },
  picture: { height: 108, justifyContent: 'flex-end', overflow: 'hidden' },
  mark: {
    position: 'absolute',
    left: 8,
    top: 8,
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, .85)',
  },
  distance: {
    alignSelf: 'flex-end',
    margin: 8,
    borderRadius: 10,
    paddingHorizontal: 8,
    paddingVertical: 3,
    backgroundColor: 'rgba(255, 255, 255, .85)',
  },
  texts: { flex: 1, gap: 3, padding: 12, paddingBottom: 8 },
  seller: { minHeight: 26, flexDirection: 'row', alignItems: 'center', gap: 4 },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 6 },
  action: {
    marginHorizontal: 12,
    marginBottom: 12,
    minHeight: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
