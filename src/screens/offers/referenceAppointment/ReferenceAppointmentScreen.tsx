/*
 * Builds an appointment offer from one service of the catalogue, with days, hours and a price.
 * Choosing a service reveals the rest of the form, fills in its price and scrolls down to it.
 * Submitting does not store anything: it assembles a draft and passes it to the preview screen,
 * where it can be published. The list of services has its own component with search and paging,
 * while the choice itself is kept in the screen.
 */
import { useRef, useState } from 'react';
import { type ScrollView, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { type Article, getArticlePhotos, getArticlesByBusiness } from '@/services/catalogue/articles';
import { offerDays } from '@/services/offers/days';
import { timeFromMinutes } from '@/services/profile/weeklyHours';
import { matches } from '@/services/search';
import { AmountField } from '@/ui/AmountField';
import { ArticlePicture } from '@/ui/ArticlePicture';
import { LinkText } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormLabel, SearchBar } from '@/ui/fields';
import { LetterTile } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { GlassCard } from '@/ui/screen';
import { TimeRangeSlider } from '@/ui/TimeRangeSlider';
import { SectionLabel } from '@/ui/text';
import { amountText, readAmount } from '@/ui/typedAmounts';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useFilteredPages } from '@/ui/useFilteredPages';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';
import { type DayRange, DayRangeField, dayText } from '../DayFields';
import { OfferForm } from '../OfferForm';

/** Offers a service by appointment. */
export function ReferenceAppointmentScreen() {
  const { t, language } = useTranslation();
  const { businessId, userId } = useParams<'ReferenceAppointment'>();
  const { navigate } = useNavigation();
  const { submit, error } = useSubmission();
  // Other kinds of article are dropped here, so the empty notice also appears for a business that
  // sells goods but no services.
  const { data: services = [] } = useRecords(`services:${businessId}`, async () =>
    (await getArticlesByBusiness(businessId)).filter((article) => article.article_type === 'SERVICE'),
  );
  const [service, setService] = useState<Article | null>(null);
  const [days, setDays] = useState<DayRange>({ start: null, end: null });
  // Minutes since midnight: 540 is 9:00 and 1080 is 18:00.
  const [hours, setHours] = useState({ start: 9 * 60, end: 18 * 60 });
  const [price, setPrice] = useState('');

  const page = useRef<ScrollView>(null);
  /** Where the rest of the form begins: below all services, it would open unseen. */
  const restAt = useRef(0);
  // Stops 12 points above the form, which leaves a small gap at the top.
  const showRest = () => page.current?.scrollTo({ y: restAt.current - 12 });

  // Each choice overwrites the price field, even an amount typed before, because that belonged to
  // another service. In the condition below, service is still the value of this render: null on
  // the first choice, when the rest of the form has no position yet and onLayout does the
  // scrolling. On later choices the position is known and the scroll happens here.
  const choose = (chosen: Article) => {
    setService(chosen);
    setPrice(amountText(chosen.selling_price, language));
    if (service) showRest();
  };

  // Takes the service and first day as arguments, so both are known to be set. It runs inside
  // submit, whose error the form displays if reading the photos fails.
  const preview = async (chosen: Article, firstDay: Date) => {
    // A null or negative result falls back to the service's own selling price in the draft below;
    // a typed 0 is kept.
    const typed = readAmount(price);
    // A missing end, or one that is not after the start, gives an offer of a single day. From 5
    // May with no end, both days are 5 May; with an end on 8 May, the last day is the 8th.
    const lastDay = days.end && days.end > firstDay ? days.end : firstDay;
    const [timeStart, timeEnd] = [timeFromMinutes(hours.start), timeFromMinutes(hours.end)];
    // The result is a map by article id; a service without an entry gives an undefined imageUri,
    // and the preview then draws no picture.
    const photos = await getArticlePhotos([chosen.id]);
    navigate('OpportunityPreview', {
      draft: {
        businessId,
        createdByUserId: userId,
        type: 'APPOINTMENT',
        title: chosen.name,
        description: t('referenceAppointment.availabilitySummary', {
          startDate: dayText(firstDay),
          endDate: dayText(lastDay),
          startTime: timeStart,
          endTime: timeEnd,
        }),
        ...offerDays(firstDay, lastDay),
        timeStart,
        timeEnd,
        locationType: 'MY_BUSINESS',
        priceType: 'PAID',
        priceAmount: typed !== null && typed >= 0 ? typed : chosen.selling_price,
        actionType: 'DEMANDER',
        linkedArticleId: chosen.id,
        imageUri: photos.get(chosen.id),
      },
    });
  };

  // Copied to a constant so that the null check in onSubmit also narrows the type of the value
  // handed to preview. Nothing is submitted until both a service and a first day are chosen.
  const { start } = days;
  return (
    <OfferForm
      ref={page}
      screen="ReferenceAppointment"
      type="APPOINTMENT"
      title={t('referenceAppointment.title')}
      subtitle={t('referenceAppointment.subtitle')}
      submitLabel={service ? t('referenceAppointment.submitButton') : undefined}
      isBegun={service !== null}
      ready={start !== null}
      error={error}
      onSubmit={() => service && start && submit(() => preview(service, start))}
    >
      {services.length === 0 ? (
        <EmptyList>{t('referenceAppointment.noServices')}</EmptyList>
      ) : (
        <ServiceChoice services={services} chosen={service} onChoose={choose} />
      )}
      {service && (
        <View
          onLayout={({ nativeEvent }) => {
            // onLayout fires again whenever the position or size changes, for example when a
            // search shortens the list above. The position is stored each time, but the scroll
            // happens only while it is still 0, so the page does not jump during typing.
            const isNew = restAt.current === 0;
            restAt.current = nativeEvent.layout.y;
            if (isNew) showRest();
          }}
        >
          <GlassCard>
            <FormLabel>{t('referenceAppointment.availabilityLabel')}</FormLabel>
            <DayRangeField range={days} onChange={setDays} />
            <FormLabel>{t('referenceAppointment.hoursLabel')}</FormLabel>
            <TimeRangeSlider
              startMinutes={hours.start}
              endMinutes={hours.end}
              onChange={(from, to) => setHours({ start: from, end: to })}
            />
            <AmountField label={t('referenceSpecialSale.priceLabel')} value={price} onChangeText={setPrice} />
          </GlassCard>
        </View>
      )}
    </OfferForm>
  );
}

interface ServiceChoiceProps {
  services: Article[];
  chosen: Article | null;
  onChoose: (service: Article) => void;
}

/**
 * Filters by name and shows the matches page by page. The chosen service is marked by comparing
 * ids, so the mark survives a new reading of the catalogue that creates new objects. A search that
 * hides the chosen service does not undo the choice, as that is held by the parent.
 */
function ServiceChoice({ services, chosen, onChoose }: ServiceChoiceProps) {
  const { t } = useTranslation();
  const amount = useAmountFormat();
  const pages = useFilteredPages({ search: '' }, ({ search }) =>
    services.filter((service) => matches(service.name, search)),
  );
  return (
    <>
      <SectionLabel>{t('referenceAppointment.serviceLabel')}</SectionLabel>
      <SearchBar
        placeholder={t('accueil.searchPlaceholder')}
        value={pages.filters.search}
        onChangeText={(search) => pages.setFilters({ search })}
      />
      <ListCard>
        {pages.entries.map((service) => (
          <ListRow
            key={service.id}
            picture={
              <ArticlePicture
                article={service}
                size={44}
                without={<LetterTile name={service.name} size={44} />}
              />
            }
            title={service.name}
            amount={amount(service.selling_price)}
            selected={service.id === chosen?.id}
            onPress={() => onChoose(service)}
          />
        ))}
      </ListCard>
      {pages.remaining > 0 && (
        <LinkText
          label={t('opportunityHistory.loadMore', { count: pages.remaining })}
          onPress={pages.showMore}
        />
      )}
    </>
  );
}
