import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation } from '@/navigation/useNavigation';
import { getArticlePhotos } from '@/services/catalogue/articles';
import { endOfDay } from '@/services/offers/days';
import { OutlineButton } from '@/ui/buttons';
import { Field, FormLabel } from '@/ui/fields';
import { AubeHeader, RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { AboveKeyboard, AubeScreen, GlassCard } from '@/ui/screen';
import { AText, ItemName, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';
import { AddOfferedArticle } from './AddOfferedArticle';
import { DayField } from './DayFields';
import { OfferForm } from './OfferForm';
import { type OfferEntry, withEntry } from './offeredArticle';
import { UsualPrice } from './UsualPrice';

interface GroupedOfferFormProps {
  screen: 'ReferencePromotion' | 'ReferenceSpecialSale';
  type: 'PROMOTION' | 'SPECIAL_SALE';
  businessId: string;
  userId: string;
  title: string;
  subtitle: string;
  namePlaceholder: string;
  submitLabel: string;
  description?: string;
  /** What else the form asks. */
  children?: ReactNode;
}

/** Offers some of the shop's articles at prices of their own, until a day or until withdrawn. */
export function GroupedOfferForm({ screen, type, businessId, userId, ...form }: GroupedOfferFormProps) {
  const { t } = useTranslation();
  const { navigate } = useNavigation();
  const { submit, error } = useSubmission();
  const [openedAt] = useState(() => new Date());
  const [name, setName] = useState('');
  const [entries, setEntries] = useState<OfferEntry[]>([]);
  const [lastDay, setLastDay] = useState<Date | null>(null);
  const [adding, setAdding] = useState(false);
  // Leaving the form from here would lose the articles that are in it already.
  const stopAdding = () => setAdding(false);
  useBackKey(adding ? stopAdding : null);

  const add = (entry: OfferEntry) => {
    setEntries((listed) => withEntry(listed, entry));
    stopAdding();
  };

  const preview = async () => {
    const photos = await getArticlePhotos(entries.map(({ article }) => article.id));
    const items = entries.map(({ article, price, quantity }) => ({
      articleId: article.id,
      articleName: article.name,
      priceAmount: price,
      originalPrice: article.selling_price,
      quantity: quantity ?? undefined,
      imageUri: photos.get(article.id),
    }));
    navigate('OpportunityPreview', {
      draft: {
        businessId,
        createdByUserId: userId,
        type,
        title: name.trim(),
        description: form.description,
        dateStart: openedAt.toISOString(),
        dateEnd: lastDay ? endOfDay(lastDay) : undefined,
        locationType: 'MY_BUSINESS',
        priceType: 'PAID',
        actionType: 'COMMANDER',
        imageUri: items.find((item) => item.imageUri)?.imageUri,
        items,
      },
    });
  };

  if (adding) {
    return (
      <AubeScreen>
        <AubeHeader title={t('referencePromotion.addArticleTitle')} screen={screen} onBack={stopAdding} />
        <AboveKeyboard>
          <AddOfferedArticle businessId={businessId} discount={type === 'PROMOTION'} onAdd={add} />
        </AboveKeyboard>
      </AubeScreen>
    );
  }
  return (
    <OfferForm
      screen={screen}
      type={type}
      title={form.title}
      subtitle={form.subtitle}
      submitLabel={entries.length > 0 ? form.submitLabel : undefined}
      isBegun={name !== '' || entries.length > 0 || form.description !== undefined}
      ready={name.trim() !== ''}
      error={error}
      onSubmit={() => submit(preview)}
    >
      <GlassCard>
        <Field
          label={t('referenceSpecialSale.nameLabel')}
          placeholder={form.namePlaceholder}
          value={name}
          onChangeText={setName}
        />
        {form.children}
      </GlassCard>
      <SectionLabel>{t('referencePromotion.entriesLabel')}</SectionLabel>
      {entries.length > 0 && (
        <ListCard mt={4}>
          {entries.map((entry) => (
            <Entry
              key={entry.article.id}
              entry={entry}
              showsUsual={type === 'PROMOTION'}
              onRemove={() => setEntries(entries.filter((other) => other !== entry))}
            />
          ))}
        </ListCard>
      )}
      <OutlineButton
        label={t('referencePromotion.addAnotherButton')}
        onPress={() => setAdding(true)}
        style={styles.add}
      />
      {entries.length > 0 && (
        <GlassCard>
          <FormLabel>{t('referencePromotion.untilLabel')}</FormLabel>
          <DayField day={lastDay} minDate={openedAt} onChange={setLastDay} />
        </GlassCard>
      )}
    </OfferForm>
  );
}

interface EntryProps {
  entry: OfferEntry;
  showsUsual: boolean;
  onRemove: () => void;
}

function Entry({ entry: { article, price, quantityLabel }, showsUsual, onRemove }: EntryProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const amount = useAmountFormat();
  return (
    <View style={styles.entry}>
      <View style={styles.texts}>
        <ItemName w={600} size="item">
          {article.name}
        </ItemName>
        <AText size="detail">
          {showsUsual && <UsualPrice>{amount(article.selling_price)}</UsualPrice>}
          {showsUsual && ' → '}
          <AText w={700} style={{ color: palette.brand }}>
            {amount(price)}
          </AText>
          {` · ${quantityLabel}`}
        </AText>
      </View>
      <RoundButton label={t('referencePromotion.removeEntry', { name: article.name })} onPress={onRemove}>
        <Icon d={icons.trash} color={palette.red.accent} size={18} />
      </RoundButton>
    </View>
  );
}

const styles = StyleSheet.create({
  add: { marginHorizontal: 20, marginTop: 12 },
  entry: { flexDirection: 'row', alignItems: 'center', gap: 12, paddingVertical: 10 },
  texts: { flex: 1, gap: 2 },
});
