/*
 * Shows the offers a business has published, grouped by status, and swaps the list for the edit
 * form while one of them is being corrected. One usePublishedOffers result is held at the top and
 * passed to both views, so they share the same records and the same error. The list turns the
 * records into flat rows with headings, and its cards report edit and delete upwards. A change
 * made through the hook reads the records again, which redraws whichever view is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatOfferDays } from '@/services/offers/days';
import { OFFER_MARKS } from '@/services/offers/marks';
import type { Offer, OpportunityListingStatus } from '@/services/offers/offers';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LoadingBars } from '@/ui/LoadingBars';
import { LongList } from '@/ui/LongList';
import { Notice } from '@/ui/notices';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag, type TagTone } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { buyerAction } from '../buyerAction';
import { EditOffer } from './EditOffer';
import { type PublishedOffer, usePublishedOffers } from './usePublishedOffers';

/** What the business has published: to be corrected or withdrawn. */
export function OpportunityHistoryScreen() {
  const { businessId } = useParams<'OpportunityHistory'>();
  const offers = usePublishedOffers(businessId);
  const [editedId, setEditedId] = useState<string | null>(null);
  // Only the id is kept in state and the offer is looked up in the current records. The form thus
  // gets fresh data after each reading, and an id that is no longer found brings the list back.
  const edited = offers.all.find(({ id }) => id === editedId);
  // Runs both on opening and on closing the form. Without forgetting the error here, a failed
  // correction would still be announced above the list, or a failed withdrawal inside the form.
  const edit = (offerId: string | null) => {
    offers.forgetError();
    setEditedId(offerId);
  };
  return (
    <AubeScreen>
      {edited ? (
        <EditOffer key={edited.id} offer={edited} offers={offers} onClose={() => edit(null)} />
      ) : (
        <OfferList offers={offers} onEdit={edit} />
      )}
    </AubeScreen>
  );
}

/**
 * The order here is the order on screen. Each of the five statuses stands in exactly one section;
 * a status left out would make its offers disappear from the list without an error.
 */
const SECTIONS = [
  { key: 'sectionActive', statuses: ['ACTIVE'] },
  { key: 'sectionUpcoming', statuses: ['UPCOMING'] },
  { key: 'sectionPast', statuses: ['ENDED', 'EXHAUSTED', 'CANCELLED'] },
] as const satisfies { key: string; statuses: OpportunityListingStatus[] }[];

/**
 * How many past offers are shown at first, and how many more each press on the footer link adds.
 */
const PAGE = 50;

interface OfferListProps {
  offers: ReturnType<typeof usePublishedOffers>;
  onEdit: (offerId: string) => void;
}

function OfferList({ offers: { all, loading, error, withdraw }, onEdit }: OfferListProps) {
  const { t } = useTranslation();
  const scrollEnd = useScrollEnd();
  const [shownPast, setShownPast] = useState(PAGE);
  // The cast is needed because "as const" narrows each list to its own literals, and includes
  // would then refuse a status from another section.
  const sections = SECTIONS.map(({ key, statuses }) => ({
    key,
    offers: all.filter(({ status }) => (statuses as readonly string[]).includes(status)),
  }));
  // Relies on the past section being third in SECTIONS; reordering them would make the footer
  // count the wrong offers.
  const past = sections[2]!.offers.length;
  // Flattens the sections into one list in which the first row of each section carries the
  // heading, so an empty section shows none. With 2 active, 0 upcoming and 120 past offers there
  // are 52 rows, with headings on rows 0 and 2, and the footer offers 70 more. After one press 100
  // past offers are shown and 20 remain.
  const rows = sections.flatMap(({ key, offers }) => {
    const shown = key === 'sectionPast' ? offers.slice(0, shownPast) : offers;
    return shown.map((offer, index) => ({ offer, heading: index === 0 ? key : null }));
  });
  return (
    <>
      <AubeHeader title={t('opportunityHistory.title')} screen="OpportunityHistory" />
      {error && <Notice>{error}</Notice>}
      {loading ? (
        <LoadingBars />
      ) : (
        <LongList
          data={rows}
          keyExtractor={({ offer }) => offer.id}
          contentContainerStyle={{ paddingBottom: scrollEnd }}
          ListEmptyComponent={<EmptyList>{t('opportunityHistory.empty')}</EmptyList>}
          renderItem={({ item: { offer, heading } }) => (
            <>
              {heading && <SectionLabel>{t(`opportunityHistory.${heading}`)}</SectionLabel>}
              <OfferCard offer={offer} onEdit={() => onEdit(offer.id)} onDelete={() => withdraw(offer)} />
            </>
          )}
          ListFooterComponent={
            past > shownPast ? (
              <LinkText
                label={t('opportunityHistory.loadMore', { count: past - shownPast })}
                onPress={() => setShownPast(shownPast + PAGE)}
              />
            ) : null
          }
        />
      )}
    </>
  );
}

/**
 * Typed as a full Record, so a status added to the type does not compile until it has a tone here.
 */
const STATUS_TONES: Record<OpportunityListingStatus, TagTone> = {
  ACTIVE: 'green',
  UPCOMING: 'amber',
  ENDED: 'grey',
  EXHAUSTED: 'grey',
  CANCELLED: 'red',
};

interface OfferCardProps {
  offer: PublishedOffer;
  onEdit: () => void;
  onDelete: () => void;
}

/**
 * A cancelled offer keeps its card but loses both buttons. Ended and exhausted ones are dimmed as
 * well, yet can still be edited or deleted.
 */
function OfferCard({ offer, onEdit, onDelete }: OfferCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const amount = useAmountFormat();
  const isPast = offer.status !== 'ACTIVE' && offer.status !== 'UPCOMING';
  // An offer with articles shows their number, as each article has its own price. Otherwise the
  // offer's own amount is used, and a null amount gives false, which leaves the price line out.
  // The articles of a cancelled offer are not read, so it takes this second way too.
  const price = offer.items.length
    ? t('opportunityHistory.itemsCount', { count: offer.items.length })
    : offer.price_amount !== null && amount(offer.price_amount);
  return (
    <GlassCard mt={10} style={[styles.card, isPast && styles.past]}>
      <View style={styles.line}>
        <AText allowFontScaling={false} size="heading">
          {OFFER_MARKS[offer.type]}
        </AText>
        <AText w={600} size="item" style={styles.title}>
          {offer.title}
        </AText>
        <Tag label={t(`opportunityHistory.status${offer.status}`)} tone={STATUS_TONES[offer.status]} />
      </View>
      <View style={styles.facts}>
        {offer.date_start && (
          <Fact icon={icons.calendar}>{formatOfferDays(offer.date_start, offer.date_end)}</Fact>
        )}
        <Fact icon={icons.pin}>{placeOf(offer) ?? t('opportunityHistory.locationOther')}</Fact>
        <Fact icon={icons.forward}>{t(buyerAction(offer.action_type))}</Fact>
      </View>
      {price && (
        <AText w={600} style={{ color: palette.brand }}>
          {price}
        </AText>
      )}
      {offer.status !== 'CANCELLED' && (
        <View style={styles.line}>
          <OutlineButton label={t('opportunityHistory.edit')} onPress={onEdit} style={styles.button} />
          <OutlineButton
            danger
            label={t('opportunityHistory.delete')}
            onPress={onDelete}
            style={styles.button}
          />
        </View>
      )}
    </GlassCard>
  );

  // A function declaration is hoisted, so the JSX above can call it although it stands after the
  // return. It sits inside the component because it needs t. A null result makes the caller fall
  // back to the general wording for another place.
  function placeOf({ location_type, location_name }: Offer): string | null {
    return location_type === 'MY_BUSINESS' ? t('opportunityHistory.locationMyBusiness') : location_name;
  }
}

/**
 * Takes plain text only, because the children are placed directly inside a text element.
 */
function Fact({ icon, children }: { icon: string; children: string }) {
  const { palette } = useAube();
  return (
    <View style={[styles.fact, { backgroundColor: palette.hairline }]}>
      <Icon d={icon} color={palette.muted} size={14} />
      <AText size="caption" style={{ color: palette.muted }}>
        {children}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 10 },
  past: { opacity: 0.65 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  title: { flex: 1 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', gap: 6 },
  fact: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    borderRadius: 10,
    paddingHorizontal: 8,
    paddingVertical: 4,
  },
  button: { flex: 1 },
});
