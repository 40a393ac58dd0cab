/*
 * Renders the form that edits one published offer and sends its changes through the hook result
 * handed down by the screen. The typed text lives in local state beside a snapshot taken when the
 * form opens; comparing the two decides both whether closing has to ask first and which fields are
 * sent. A grouped offer shows its articles in place of a price, and taking one out goes straight
 * to the hook without waiting for the save button. The form closes itself after a correction that
 * succeeded, otherwise it stays open with the hook's error.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeClosing } from '@/navigation/useAskBeforeLeaving';
import { AmountField } from '@/ui/AmountField';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FormLabel } from '@/ui/fields';
import { AubeHeader, RoundButton } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { amountText, readAmount } from '@/ui/typedAmounts';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';
import { isGrouped, type PublishedOffer, type usePublishedOffers } from './usePublishedOffers';

interface EditOfferProps {
  offer: PublishedOffer;
  offers: ReturnType<typeof usePublishedOffers>;
  onClose: () => void;
}

/** Corrects the title or the price, or takes single articles out. */
export function EditOffer({ offer, offers, onClose }: EditOfferProps) {
  const { t, language } = useTranslation();
  const { submit, busy } = useSubmission();
  // Held in state without a setter, so the values of the first render stay fixed. The offer prop
  // is replaced when the list is read again, for instance after an article was withdrawn, and
  // comparing with it would then mistake a colleague's change for one typed here.
  const [first] = useState({
    title: offer.title,
    price: offer.price_amount === null ? '' : amountText(offer.price_amount, language),
  });
  const [title, setTitle] = useState(first.title);
  const [price, setPrice] = useState(first.price);
  const close = useAskBeforeClosing(title !== first.title || price !== first.price, onClose);
  const grouped = isGrouped(offer);

  // An undefined field means no change. With the title typed as " Grande foire " and the price
  // untouched, title goes out as "Grande foire" and priceAmount as undefined. A blank title or an
  // unreadable price is sent as undefined too.
  const save = async () => {
    const typed = readAmount(price);
    // What nobody touched here may have been changed on another phone.
    const done = await offers.correct(offer.id, {
      title: title.trim() && title !== first.title ? title.trim() : undefined,
      priceAmount: typed !== null && typed >= 0 && price !== first.price ? typed : undefined,
    });
    // A failed correction gives false and leaves the form mounted, because unmounting it would
    // lose the typed text.
    if (done) onClose();
  };

  return (
    <>
      <AubeHeader title={t('opportunityHistory.editTitle')} screen="OpportunityHistory" onBack={close} />
      <FormFrame
        error={offers.error}
        bar={
          <HeroButton
            label={t('opportunityHistory.saveButton')}
            loading={busy}
            onPress={() => submit(save)}
          />
        }
      >
        <GlassCard>
          <Field label={t('opportunityHistory.titleLabel')} value={title} onChangeText={setTitle} />
          {!grouped && offer.price_type === 'PAID' && (
            <AmountField label={t('opportunityHistory.priceLabel')} value={price} onChangeText={setPrice} />
          )}
          {grouped && <Items offer={offer} onWithdraw={offers.withdrawItem} />}
        </GlassCard>
      </FormFrame>
    </>
  );
}

interface ItemsProps {
  offer: PublishedOffer;
  onWithdraw: (item: PublishedOffer['items'][number]) => void;
}

/**
 * The rows come from the offer prop, so a withdrawn article disappears once the list has been read
 * again.
 */
function Items({ offer, onWithdraw }: ItemsProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const amount = useAmountFormat();
  return (
    <>
      <FormLabel>{t('opportunityHistory.itemsLabel')}</FormLabel>
      {offer.items.map((item) => (
        <View key={item.id} style={styles.item}>
          <AText style={styles.name}>{item.article_name}</AText>
          <AText w={600}>{amount(item.price_amount)}</AText>
          <RoundButton
            label={t('referencePromotion.removeEntry', { name: item.article_name })}
            onPress={() => onWithdraw(item)}
          >
            <Icon d={icons.trash} color={palette.red.accent} size={18} />
          </RoundButton>
        </View>
      ))}
    </>
  );
}

const styles = StyleSheet.create({
  item: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingVertical: 6 },
  name: { flex: 1 },
});
