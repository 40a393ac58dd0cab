/*
 * Draws a draft offer the way a buyer would see it, with the buttons to publish it or go back
 * below the card. The draft, the business and both actions come from usePublication; the
 * components here hold no state of their own. The coloured button inside the card is a plain view
 * that does nothing when pressed. Facts that the draft lacks are mostly left out, while place is
 * always drawn and price gives way to the article lines when there are any.
 */
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { formatDayAndMonth } from '@/services/dates';
import { formatOfferDays } from '@/services/offers/days';
import { OFFER_MARKS } from '@/services/offers/marks';
import type { OfferDraft, OfferDraftItem } from '@/services/offers/offers';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, LinkText } from '@/ui/buttons';
import { CertificationBadge } from '@/ui/CertificationBadge';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { buyerAction } from '../buyerAction';
import { UsualPrice } from '../UsualPrice';
import { usePublication } from './usePublication';

/** The offer as buyers will meet it, before it is published. */
export function OpportunityPreviewScreen() {
  const { t } = useTranslation();
  // The draft is there from the first render, but the business is read afterwards. Until then its
  // name is empty and no badge is drawn.
  const { draft, business, publishing, publish, modify } = usePublication();
  return (
    <AubeScreen>
      <AubeHeader title={t('opportunityPreview.label')} screen="OpportunityPreview" />
      <ScrollView style={styles.page} contentContainerStyle={styles.content}>
        <GlassCard pad={[0]} style={styles.card}>
          {draft.imageUri && (
            <Image source={{ uri: draft.imageUri }} resizeMethod="resize" style={styles.picture} />
          )}
          <View style={styles.body}>
            <Head draft={draft} business={business} />
            {draft.description && <AText>{draft.description}</AText>}
            {draft.items?.map((item) => (
              <Item key={item.articleId} item={item} />
            ))}
            <Facts draft={draft} businessName={business.name} />
            <View style={[styles.button, { backgroundColor: BUTTON_COLORS[draft.type] }]}>
              <AText w={600} style={styles.buttonLabel}>
                {t(buyerAction(draft.actionType))}
              </AText>
            </View>
          </View>
        </GlassCard>
      </ScrollView>
      <BottomBar>
        <HeroButton label={t('opportunityPreview.reference')} loading={publishing} onPress={publish} />
        <View style={styles.modify}>
          <LinkText label={t('opportunityPreview.modify')} onPress={modify} />
        </View>
      </BottomBar>
    </AubeScreen>
  );
}

/**
 * Fixed colours, not taken from the theme palette, so the offer's button looks the same under any
 * palette.
 */
const GREEN = '#0F6E56';
const RED = '#D85A30';
/**
 * Read while rendering, after the module has loaded, which is why it may be declared below the
 * screen that uses it. The Record type demands a colour for each kind of offer.
 */
const BUTTON_COLORS: Record<OfferDraft['type'], string> = {
  EVENT: GREEN,
  PROMOTION: RED,
  SPECIAL_SALE: RED,
  APPOINTMENT: GREEN,
  OPPORTUNITY: GREEN,
  OTHER: '#B8860B',
};

interface HeadProps {
  draft: OfferDraft;
  business: { name: string; certified: boolean };
}

/**
 * The title takes the remaining width beside the mark. In the second line the name may shrink, so
 * that a long one does not push the badge out of the card.
 */
function Head({ draft, business }: HeadProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <>
      <View style={styles.line}>
        <View style={[styles.mark, { backgroundColor: palette.brandSoft }]}>
          <AText allowFontScaling={false} size="heading">
            {OFFER_MARKS[draft.type]}
          </AText>
        </View>
        <AText w={700} size="heading" style={styles.texts}>
          {draft.title}
        </AText>
      </View>
      <View style={styles.line}>
        <AText size="detail" style={{ flexShrink: 1, color: palette.muted }}>
          {`${t('decouvrir.proposedBy')} : ${business.name}`}
        </AText>
        {business.certified && <CertificationBadge size={14} />}
      </View>
    </>
  );
}

/**
 * Compares with undefined instead of testing for truth, so a usual price of 0 would still be
 * drawn. Without a usual price the offer price stands alone.
 */
function Item({ item }: { item: OfferDraftItem }) {
  const amount = useAmountFormat();
  return (
    <View style={styles.line}>
      <AText style={styles.texts}>{item.articleName}</AText>
      <View style={styles.prices}>
        {item.originalPrice !== undefined && <UsualPrice>{amount(item.originalPrice)}</UsualPrice>}
        <AText w={700} style={{ color: RED }}>
          {amount(item.priceAmount)}
        </AText>
      </View>
    </View>
  );
}

/**
 * Each line has its own condition. A start of 09:00 with an end of 17:00 reads "09:00 → 17:00", a
 * start alone reads "09:00", and an end without a start is not shown. For an offer at the business
 * itself the place is the business name, otherwise the typed name of the place.
 */
function Facts({ draft, businessName }: { draft: OfferDraft; businessName: string }) {
  const { t } = useTranslation();
  const amount = useAmountFormat();
  const { timeStart, timeEnd, dateStart, dateEnd } = draft;
  // A paid draft without an amount counts as free here. A paid draft with an amount of 0 does not,
  // and shows the formatted 0. Since a missing amount is already caught, the fallback to 0 further
  // down merely satisfies the type.
  const isFree = draft.priceType !== 'PAID' || draft.priceAmount === undefined;
  return (
    <>
      {draft.forWhom && (
        <Fact icon={icons.person} text={`${t('opportunityPreview.forWhom')} : ${draft.forWhom}`} />
      )}
      {(dateStart || dateEnd) && (
        <Fact icon={icons.calendar} text={formatOfferDays(dateStart, dateEnd, formatDayAndMonth)} />
      )}
      {timeStart && <Fact icon={icons.clock} text={timeEnd ? `${timeStart} → ${timeEnd}` : timeStart} />}
      <Fact
        icon={icons.pin}
        text={draft.locationType === 'MY_BUSINESS' ? businessName : (draft.locationName ?? '')}
      />
      {draft.importantInfo && <Fact icon={icons.alert} text={draft.importantInfo} />}
      {!draft.items?.length && (
        <Fact
          icon={icons.cash}
          text={isFree ? t('opportunityPreview.free') : amount(draft.priceAmount ?? 0)}
        />
      )}
    </>
  );
}

/**
 * The text takes the rest of the row, so long information wraps beside the icon and does not run
 * past the edge.
 */
function Fact({ icon, text }: { icon: string; text: string }) {
  const { palette } = useAube();
  return (
    <View style={styles.line}>
      <Icon d={icon} color={palette.brand} size={20} />
      <AText style={styles.texts}>{text}</AText>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  modify: { marginTop: 14 },
  content: { paddingBottom: 16 },
  card: { overflow: 'hidden' },
  picture: { width: '100%', height: 190 },
  body: { padding: 18, gap: 12 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  mark: { width: 46, height: 46, borderRadius: 16, alignItems: 'center', justifyContent: 'center' },
  texts: { flex: 1 },
  prices: { alignItems: 'flex-end' },
  button: { borderRadius: 22, paddingVertical: 12, alignItems: 'center' },
  buttonLabel: { color: '#FFFFFF' },
});
