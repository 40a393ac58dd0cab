import { LinearGradient } from 'expo-linear-gradient';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import type { DiscoveredItem, DiscoveredOpportunity } from '@/api/discovery';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatOfferDays } from '@/services/offers/days';
import { OFFER_MARKS } from '@/services/offers/marks';
import { CertificationBadge } from '@/ui/CertificationBadge';
import { EmptyList } from '@/ui/EmptyList';
import { DiagonalFill } from '@/ui/gradient';
import { AideButton, BackButton, HeaderRow } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LetterTile } from '@/ui/LetterTile';
import { LoadingBars } from '@/ui/LoadingBars';
import type { AubePalette } from '@/ui/palettes';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { AmountsIn, useAmountFormat } from '@/ui/useAmountFormat';
import { UsualPrice } from '../UsualPrice';
import { useDiscoveredOffer, useOfferAnswer } from './useDiscoveredOffer';

/** Somebody else's offer, with the next step that fits it. */
export function OpportunityDetailScreen() {
  const { opportunityId } = useParams<'OpportunityDetail'>();
  const { t } = useTranslation();
  const { offer, state } = useDiscoveredOffer(opportunityId);
  return (
    <AubeScreen>
      {offer ? (
        <AmountsIn key={offer.id} currency={offer.currency}>
          <Offer offer={offer} />
        </AmountsIn>
      ) : (
        <>
          <HeaderRow>
            <BackButton />
          </HeaderRow>
          {state === 'loading' ? (
            <LoadingBars />
          ) : (
            <EmptyList>{state === 'gone' ? t('opportunityDetail.notFound') : state.failure}</EmptyList>
          )}
        </>
      )}
    </AubeScreen>
  );
}

/** The colours tell what kind of next step there is; texts take theirs from the theme, to be read on its cards. */
const FAMILIES = {
  commander: { gradient: ['#C8452D', '#B3361F'], accent: '#B3361F' },
  rdv: { gradient: ['#3A5BB5', '#2A4578'], accent: '#3A5BB5' },
  contacterEvent: { gradient: ['#C9962E', '#8A5A0B'], accent: '#8A5A0B' },
  contacterPro: { gradient: ['#12856A', '#0B5C47'], accent: '#0F6E56' },
} as const;

function familyOf({ action_type: action, type }: DiscoveredOpportunity): keyof typeof FAMILIES {
  if (action === 'COMMANDER') return 'commander';
  if (action === 'DEMANDER') return 'rdv';
  return type === 'EVENT' ? 'contacterEvent' : 'contacterPro';
}

const textColors = ({ red, blue, amber, brand }: AubePalette): Record<keyof typeof FAMILIES, string> => ({
  commander: red.accent,
  rdv: blue.tx,
  contacterEvent: amber.accent,
  contacterPro: brand,
});

function Offer({ offer }: { offer: DiscoveredOpportunity }) {
  const { t } = useTranslation();
  const scrollEnd = useScrollEnd();
  const answer = useOfferAnswer(offer);
  const family = familyOf(offer);
  const { accent } = FAMILIES[family];
  const { palette } = useAube();
  const textColor = textColors(palette)[family];
  const hasItems = offer.items.length > 0;
  const days = formatOfferDays(offer.date_start, offer.date_end);
  return (
    <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
      <Head offer={offer} />
      {offer.description && (hasItems || family !== 'rdv') && (
        <GlassCard>
          <AText>{offer.description}</AText>
        </GlassCard>
      )}
      {(days !== '' || (!hasItems && answer.price)) && (
        <GlassCard style={styles.facts}>
          {days !== '' && <Fact icon={icons.calendar} color={textColor} text={days} />}
          {!hasItems && answer.price && <Fact icon={icons.cash} color={textColor} text={answer.price} />}
        </GlassCard>
      )}
      {hasItems && <Items offer={offer} accent={accent} textColor={textColor} shop={answer.shop} />}
      {family === 'rdv' && !hasItems ? (
        <>
          {offer.description && (
            <GlassCard style={{ backgroundColor: palette.blue.bg }}>
              <AText style={{ color: textColor }}>{offer.description}</AText>
            </GlassCard>
          )}
          <Action
            label={t('opportunityDetail.requestAppointmentButton')}
            color={accent}
            busy={answer.busy}
            onPress={answer.askForAppointment}
          />
          <AText size="detail" style={styles.hint}>
            {t('opportunityDetail.requestAppointmentHint')}
          </AText>
        </>
      ) : (
        // Without an open shop nothing can be ordered there: what is left is to write.
        !(hasItems && answer.shop) && (
          <Action
            label={t('decouvrir.actionContacter')}
            color={accent}
            busy={answer.busy}
            onPress={answer.contact}
          />
        )
      )}
    </ScrollView>
  );
}

function Head({ offer }: { offer: DiscoveredOpportunity }) {
  const { t } = useTranslation();
  const { gradient, accent } = FAMILIES[familyOf(offer)];
  return (
    <View style={[styles.head, { backgroundColor: accent }]}>
      {offer.image_uri ? (
        <>
          <Image source={{ uri: offer.image_uri }} resizeMethod="resize" style={StyleSheet.absoluteFill} />
          <LinearGradient
            colors={['transparent', accent]}
            locations={[0.38, 1]}
            style={StyleSheet.absoluteFill}
          />
        </>
      ) : (
        <DiagonalFill colors={gradient} flat={accent} />
      )}
      <HeaderRow>
        <BackButton />
        <View style={styles.fill} />
        <AideButton screen="OpportunityDetail" />
      </HeaderRow>
      <View style={styles.titleRow}>
        <View style={styles.mark}>
          <AText allowFontScaling={false} size="heading">
            {OFFER_MARKS[offer.type]}
          </AText>
        </View>
        <View style={styles.fill}>
          <AText w={700} size="heading" numberOfLines={2} accessibilityRole="header" style={styles.onColor}>
            {offer.title}
          </AText>
          <View style={styles.line}>
            <AText size="detail" style={[styles.onColor, { flexShrink: 1 }]}>
              {`${t('decouvrir.proposedBy')} : ${offer.business_name}`}
            </AText>
            {offer.certification_status === 'CERTIFIED' && <CertificationBadge size={13} />}
          </View>
        </View>
      </View>
    </View>
  );
}

interface ItemsProps {
  offer: DiscoveredOpportunity;
  accent: string;
  textColor: string;
  shop: ReturnType<typeof useOfferAnswer>['shop'];
}

function Items({ offer, accent, textColor, shop }: ItemsProps) {
  const { t } = useTranslation();
  return (
    <>
      <SectionLabel>{t('opportunityDetail.itemsLabel')}</SectionLabel>
      {offer.items.map((item) => (
        <GlassCard key={item.id} mt={8} style={styles.line}>
          {shop ? (
            <>
              <Press
                label={item.article_name}
                onPress={() => shop.look(item)}
                onLongPress={() => shop.order(item)}
                style={[styles.line, styles.fill]}
              >
                <Item item={item} color={textColor} />
              </Press>
              <Press
                label={`${t('decouvrir.actionCommander')} ${item.article_name}`}
                onPress={() => shop.order(item)}
                style={[styles.order, { backgroundColor: accent }]}
              >
                <AText w={600} size="detail" style={styles.onColor}>
                  {t('decouvrir.actionCommander')}
                </AText>
              </Press>
            </>
          ) : (
            <Item item={item} color={textColor} />
          )}
        </GlassCard>
      ))}
    </>
  );
}

function Item({ item, color }: { item: DiscoveredItem; color: string }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const amount = useAmountFormat();
  return (
    <>
      {item.image_uri ? (
        <Image source={{ uri: item.image_uri }} resizeMethod="resize" style={styles.picture} />
      ) : (
        <LetterTile name={item.article_name} size={40} />
      )}
      <View style={styles.fill}>
        <AText w={600}>{item.article_name}</AText>
        {item.original_price && <UsualPrice>{amount(Number(item.original_price))}</UsualPrice>}
        <AText w={700} style={{ color }}>
          {amount(Number(item.price_amount))}
        </AText>
        {item.quantity_left != null && (
          <AText size="detail" style={{ color: palette.muted }}>
            {t('referencePromotion.quantityDesc', { quantity: item.quantity_left })}
          </AText>
        )}
      </View>
    </>
  );
}

function Fact({ icon, color, text }: { icon: string; color: string; text: string }) {
  return (
    <View style={styles.line}>
      <Icon d={icon} color={color} size={20} />
      <AText>{text}</AText>
    </View>
  );
}

interface ActionProps {
  label: string;
  color: string;
  busy: boolean;
  onPress: () => void;
}

function Action({ label, color, busy, onPress }: ActionProps) {
  const { palette } = useAube();
  return (
    <Press
      label={label}
      aria-busy={busy}
      disabled={busy}
      onPress={onPress}
      style={[styles.action, { backgroundColor: busy ? palette.heroOff.bg : color }]}
    >
      <AText w={600} size="item" style={busy ? { color: palette.heroOff.fg } : styles.onColor}>
        {busy ? '…' : label}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  head: { minHeight: 210, overflow: 'hidden', justifyContent: 'space-between' },
  titleRow: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 20 },
  mark: {
    width: 46,
    height: 46,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, .85)',
  },
  onColor: { color: '#FFFFFF' },
  fill: { flex: 1 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  facts: { gap: 10 },
  picture: { width: 40, height: 40, borderRadius: 12 },
  order: { minHeight: 44, borderRadius: 22, paddingHorizontal: 14, justifyContent: 'center' },
  action: {
    marginHorizontal: 20,
    marginTop: 18,
    minHeight: 56,
    borderRadius: 28,
    alignItems: 'center',
    justifyContent: 'center',
  },
  hint: { marginTop: 8, marginHorizontal: 30, textAlign: 'center' },
});
