import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { AmountField } from '@/ui/AmountField';
import { LinkText } from '@/ui/buttons';
import { AInput } from '@/ui/fields';
import { Press, type PressProps } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { amountText } from '@/ui/typedAmounts';
import { useAmountFormat } from '@/ui/useAmountFormat';
import {
  asksPrice,
  discountShare,
  lineTotalOf,
  type Offers,
  offerFor,
  type QuoteFormLine,
  unitPriceOf,
} from './formLines';
import type { LineActions } from './useFormLines';

interface FormLineCardProps {
  line: QuoteFormLine;
  offers: Offers;
  actions: LineActions;
}

/** One line of the quote: how much of it, and what is taken off. */
export function FormLineCard({ line, offers, actions }: FormLineCardProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { uiKey, article, quantity, suppliers } = line;
  const { name } = article;
  const share = discountShare(line, offers);
  const format = useAmountFormat('books');
  const formatTheirs = useAmountFormat();
  const offer = offerFor(line, offers);
  return (
    <GlassCard>
      <View style={styles.row}>
        <AText w={600} size="item" numberOfLines={2} style={styles.name}>
          {name}
        </AText>
        <LinkText
          label={t('quoteForm.remove')}
          color={palette.red.accent}
          onPress={() => actions.remove(uiKey)}
        />
      </View>
      {suppliers && (
        <View style={styles.tags}>
          <Tag label={t('quoteForm.resourceBadge')} tone="blue" />
          <LinkText
            label={t('quoteForm.resourceSuppliersCount', { count: suppliers.length })}
            onPress={() => actions.manageSuppliers(line)}
          />
        </View>
      )}
      {asksPrice(line, offers) ? (
        <>
          <AmountField
            label={t('quoteForm.price')}
            placeholder="0"
            value={line.price ?? amountText(article.selling_price, language)}
            onChangeText={(price) => actions.change(uiKey, { price })}
          />
          <AText size="detail" style={{ color: palette.muted, marginVertical: 4 }}>
            {offer
              ? t('quoteForm.foreignPrice', { price: formatTheirs(offer.price, offer.currency) })
              : t('quoteForm.otherCurrency')}
          </AText>
        </>
      ) : (
        <View style={styles.tags}>
          <AText size="message" style={{ color: palette.muted }}>
            {`${format(unitPriceOf(line, offers))} / ${t('quoteForm.unit')}`}
          </AText>
          {suppliers && <Tag label={t('quoteForm.livePriceTag')} tone="green" />}
        </View>
      )}
      <View style={styles.row}>
        <AText size="message">{t('quoteResource.quantityLabel')}</AText>
        <View style={styles.quantity}>
          <Step
            sign="−"
            label={t('vente.oneLess', { name })}
            repeats={quantity > 1}
            onPress={() => actions.setQuantity(uiKey, quantity - 1)}
          />
          <AInput
            aria-label={t('vente.quantityOf', { name })}
            keyboardType="number-pad"
            selectTextOnFocus
            value={quantity > 0 ? String(quantity) : ''}
            onChangeText={(text) => actions.typeQuantity(uiKey, text)}
            onBlur={actions.leaveQuantity}
            style={[styles.number, { borderColor: palette.border }]}
          />
          <Step
            sign="+"
            label={t('vente.oneMore', { name })}
            repeats
            onPress={() => actions.setQuantity(uiKey, quantity + 1)}
          />
        </View>
      </View>
      <AmountField
        label={t('quoteForm.discountOptional')}
        placeholder="0"
        value={line.discount}
        onChangeText={(discount) => actions.change(uiKey, { discount })}
      />
      {share && (
        <AText size="caption" style={{ color: palette.red.accent, marginTop: 4 }}>
          {share}
        </AText>
      )}
      <AText w={700} size="lead" style={styles.total}>
        {format(lineTotalOf(line, offers))}
      </AText>
    </GlassCard>
  );
}

function Step({ sign, ...button }: { sign: '−' | '+' } & PressProps) {
  const { palette } = useAube();
  return (
    <Press {...button} style={[styles.step, { backgroundColor: palette.brandSoft }]}>
      <AText w={700} allowFontScaling={false} style={{ fontSize: 20, color: palette.brand }}>
        {sign}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', gap: 12 },
  name: { flex: 1 },
  tags: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 10, marginVertical: 4 },
  quantity: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  number: { width: 64, minHeight: 44, borderWidth: 1, borderRadius: 14, textAlign: 'center' },
  step: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  total: { textAlign: 'right', marginTop: 8 },
});
