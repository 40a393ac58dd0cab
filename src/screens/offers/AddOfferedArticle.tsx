import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { type Article, getArticlesByBusiness, getCurrentStock } from '@/services/catalogue/articles';
import { isArticleStockTracked } from '@/services/catalogue/stock';
import { matches } from '@/services/search';
import { AmountField } from '@/ui/AmountField';
import { ArticlePicture } from '@/ui/ArticlePicture';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { FormStep } from '@/ui/FormFrame';
import { Field, FormLabel, SearchBar } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { LetterTile } from '@/ui/LetterTile';
import { LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { GlassCard, useScrollEnd } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { amountText } from '@/ui/typedAmounts';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useRecords } from '@/ui/useRecords';
import { ChoicePills } from './ChoicePills';
import {
  type DiscountKind,
  leavesNothing,
  type OfferEntry,
  offeredQuantity,
  offerPrice,
} from './offeredArticle';
import { UsualPrice } from './UsualPrice';

interface AddOfferedArticleProps {
  businessId: string;
  /** A promotion lowers the usual price; a special sale names another. */
  discount: boolean;
  onAdd: (entry: OfferEntry) => void;
}

/** Picks an article, then says at what price and how many. */
export function AddOfferedArticle({ businessId, ...props }: AddOfferedArticleProps) {
  const [article, setArticle] = useState<Article | null>(null);
  return article ? (
    <Terms article={article} {...props} />
  ) : (
    <ArticleChoice businessId={businessId} onChoose={setArticle} />
  );
}

const PhotoOrLetter = ({ article }: { article: Article }) => (
  <ArticlePicture article={article} size={44} without={<LetterTile name={article.name} size={44} />} />
);

function ArticleChoice({
  businessId,
  onChoose,
}: {
  businessId: string;
  onChoose: (article: Article) => void;
}) {
  const { t } = useTranslation();
  const amount = useAmountFormat();
  const scrollEnd = useScrollEnd();
  const [query, setQuery] = useState('');
  const { data: articles = [] } = useRecords(`offerable:${businessId}`, () =>
    getArticlesByBusiness(businessId),
  );
  return (
    <LongListCard
      data={articles.filter((article) => matches(article.name, query))}
      keyExtractor={({ id }) => id}
      contentContainerStyle={{ paddingBottom: scrollEnd }}
      ListHeaderComponent={
        <SearchBar placeholder={t('accueil.searchPlaceholder')} value={query} onChangeText={setQuery} />
      }
      renderItem={({ item }) => (
        <ListRow
          picture={<PhotoOrLetter article={item} />}
          title={item.name}
          amount={amount(item.selling_price)}
          onPress={() => onChoose(item)}
        />
      )}
    />
  );
}

const DISCOUNTS = ['PERCENT', 'AMOUNT', 'NEW_PRICE'] as const;

function Terms({
  article,
  discount,
  onAdd,
}: { article: Article } & Omit<AddOfferedArticleProps, 'businessId'>) {
  const { t, language } = useTranslation();
  const amount = useAmountFormat();
  const { palette } = useAube();
  const [kind, setKind] = useState<DiscountKind>(discount ? 'PERCENT' : 'NEW_PRICE');
  const [typed, setTyped] = useState(discount ? '' : amountText(article.selling_price, language));
  /** null: no limit. */
  const [typedQuantity, setTypedQuantity] = useState<string | null>(null);
  const isProduct = article.article_type === 'PRODUCT';
  const stock = useStock(isProduct ? article.id : null);
  const price = offerPrice(article.selling_price, kind, typed);

  const add = (offered: number) => {
    const quantity = isProduct ? offeredQuantity(stock, typedQuantity) : null;
    const quantityLabel =
      quantity === null
        ? t('referencePromotion.unlimited')
        : t('referencePromotion.quantityDesc', { quantity });
    onAdd({ article, price: offered, quantity, quantityLabel });
  };

  return (
    <FormStep
      bar={
        <HeroButton
          label={t('referencePromotion.addToListButton')}
          disabled={price === null}
          onPress={() => price !== null && add(price)}
        />
      }
    >
      <GlassCard style={styles.article}>
        <PhotoOrLetter article={article} />
        <AText w={600} size="item" style={styles.name}>
          {article.name}
        </AText>
      </GlassCard>
      <GlassCard>
        {discount ? (
          <>
            <FormLabel>{t('referencePromotion.typeLabel')}</FormLabel>
            <ChoicePills
              choices={DISCOUNTS.map((value) => ({
                value,
                label: {
                  PERCENT: '%',
                  AMOUNT: t('referencePromotion.amount'),
                  NEW_PRICE: t('referencePromotion.newPrice'),
                }[value],
              }))}
              chosen={kind}
              onChoose={(value) => setKind(value)}
            />
            <PriceField
              kind={kind}
              value={typed}
              onChange={setTyped}
              error={
                leavesNothing(article.selling_price, kind, typed)
                  ? t('referencePromotion.leavesNothing')
                  : null
              }
            />
            {price !== null && (
              <AText size="item" style={styles.prices}>
                <UsualPrice>{amount(article.selling_price)}</UsualPrice>
                {' → '}
                <AText w={700} style={{ color: palette.brand }}>
                  {amount(price)}
                </AText>
              </AText>
            )}
          </>
        ) : (
          <AmountField label={t('referenceSpecialSale.priceLabel')} value={typed} onChangeText={setTyped} />
        )}
        {isProduct && (
          <Quantity article={article} stock={stock} typed={typedQuantity} onChange={setTypedQuantity} />
        )}
      </GlassCard>
    </FormStep>
  );
}

const readStock = async (articleId: string): Promise<number | 'untracked'> =>
  (await isArticleStockTracked(articleId)) ? getCurrentStock(articleId) : 'untracked';

/**
 * The stock of a product that is followed, as it is whenever the screen is in front: somebody may come back from counting
 * it. null: nobody knows.
 */
function useStock(articleId: string | null): number | 'untracked' | null {
  const [stock, setStock] = useState<number | 'untracked' | null>(null);
  useFocusEffect(
    useCallback(() => {
      if (articleId) return showAnswer(readStock(articleId), setStock, () => setStock(null));
    }, [articleId]),
  );
  return stock;
}

interface PriceFieldProps {
  kind: DiscountKind;
  value: string;
  onChange: (text: string) => void;
  error: string | null;
}

function PriceField({ kind, value, onChange, error }: PriceFieldProps) {
  const { t } = useTranslation();
  return kind === 'PERCENT' ? (
    <Field
      label="%"
      selectTextOnFocus
      keyboardType="decimal-pad"
      placeholder="20"
      value={value}
      onChangeText={onChange}
      error={error}
    />
  ) : (
    <AmountField
      label={t(kind === 'AMOUNT' ? 'referencePromotion.amount' : 'referencePromotion.newPrice')}
      placeholder="20"
      value={value}
      onChangeText={onChange}
      error={error}
    />
  );
}

interface QuantityProps {
  article: Article;
  stock: ReturnType<typeof useStock>;
  typed: string | null;
  onChange: (typed: string | null) => void;
}

function Quantity({ article, stock, typed, onChange }: QuantityProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { userId } = useSession();
  const { navigate } = useNavigation();
  const { business_id: businessId, id: articleId } = article;
  const inviteToCount = (why: TextKey, button: TextKey) => (
    <>
      <AText size="detail">{t(why)}</AText>
      <OutlineButton
        label={t(button)}
        onPress={() => navigate('StockCard', { businessId, userId, articleId })}
        style={styles.invite}
      />
    </>
  );
  return (
    <>
      <FormLabel>{t('referencePromotion.quantityLabel')}</FormLabel>
      {typeof stock === 'number' ? (
        <>
          <View style={styles.stock}>
            <Icon d={icons.box} color={palette.brand} size={24} />
            <View style={styles.name}>
              <AText w={600}>{t('referencePromotion.stockTracked', { count: stock })}</AText>
              <AText size="detail" style={{ color: palette.muted }}>
                {t('referencePromotion.stockTrackedSubtitle')}
              </AText>
            </View>
          </View>
          {stock <= 0 && inviteToCount('referencePromotion.nothingInStock', 'stockCard.adjustButton')}
        </>
      ) : (
        <>
          {stock === 'untracked' &&
            inviteToCount('referencePromotion.stockInvite', 'referencePromotion.stockInviteButton')}
          <AText size="detail" style={[styles.hint, { color: palette.muted }]}>
            {t('referencePromotion.stockManualHint')}
          </AText>
          <ChoicePills
            choices={[
              { value: 'unlimited', label: t('referencePromotion.unlimited') },
              { value: 'limited', label: t('referencePromotion.limited') },
            ]}
            chosen={typed === null ? 'unlimited' : 'limited'}
            onChoose={(choice) => onChange(choice === 'unlimited' ? null : (typed ?? ''))}
          />
          {typed !== null && (
            <Field
              label={t('referencePromotion.limited')}
              selectTextOnFocus
              keyboardType="number-pad"
              placeholder="20"
              value={typed}
              onChangeText={onChange}
            />
          )}
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  article: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  name: { flex: 1 },
  prices: { marginTop: 12 },
  stock: { flexDirection: 'row', alignItems: 'center', gap: 12, marginBottom: 8 },
  invite: { marginTop: 10 },
  hint: { marginTop: 10, marginBottom: 8 },
});
