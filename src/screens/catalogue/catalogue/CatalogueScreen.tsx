import { useEffect, useRef } from 'react';
import { type FlatList, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeDiscarding } from '@/navigation/useAskBeforeLeaving';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { LoadingBars } from '@/ui/LoadingBars';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { useRevealedEnd } from '@/ui/useRevealedEnd';
import { CatalogueRow } from './CatalogueRow';
import { NewArticleBar, NewArticleForm } from './NewArticleForm';
import { TradeOfferCard } from './TradeOfferCard';
import { useCatalogue } from './useCatalogue';
import { useNewArticle } from './useNewArticle';
import { useTradeOffer } from './useTradeOffer';

/** The business's articles, latest sold first. */
export function CatalogueScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const catalogue = useCatalogue();
  const offer = useTradeOffer(catalogue.reload);
  const article = useNewArticle(catalogue.reload);
  useAskBeforeDiscarding(article.isBegun);
  const list = useRef<FlatList>(null);
  const { reveal, onListSize, onEndLayout } = useRevealedEnd(list);

  const openForm = () => {
    article.setOpen(true);
    reveal();
  };
  const { adds } = useParams<'Catalogue'>() ?? {};
  useEffect(() => {
    if (adds) openForm();
  }, [adds]);

  return (
    <AubeScreen>
      <AubeHeader title={t('catalogue.title')} screen="Catalogue" />
      <AboveKeyboard>
        <LongListCard
          ref={list}
          data={catalogue.entries}
          keyExtractor={(entry) => entry.id}
          renderItem={({ item }) => (
            <CatalogueRow
              entry={item}
              onPress={() => navigation.navigate('Article', { businessId, userId, articleId: item.id })}
            />
          )}
          windowSize={9}
          onContentSizeChange={onListSize}
          contentContainerStyle={styles.content}
          ListHeaderComponent={
            <>
              <SearchBar
                placeholder={t('catalogue.searchPlaceholder')}
                value={catalogue.filters.search}
                onChangeText={(search) => catalogue.setFilters({ search })}
              />
              <Filters catalogue={catalogue} />
              {offer.trade && !catalogue.loading && (
                <TradeOfferCard
                  trade={offer.trade}
                  busy={offer.busy}
                  error={offer.error}
                  onAccept={offer.accept}
                  onClose={offer.close}
                />
              )}
            </>
          }
          ListEmptyComponent={
            catalogue.loading ? <LoadingBars /> : <EmptyList>{t('catalogue.empty')}</EmptyList>
          }
          ListFooterComponent={
            <>
              {catalogue.remaining > 0 && (
                <OutlineButton
                  label={t('catalogue.loadMore', { count: catalogue.remaining })}
                  onPress={catalogue.showMore}
                  style={styles.more}
                />
              )}
              {article.open && (
                <View onLayout={onEndLayout} style={styles.form}>
                  <NewArticleForm article={article} />
                </View>
              )}
            </>
          }
        />
        {article.open && <NewArticleBar article={article} />}
      </AboveKeyboard>
      {!article.open && (
        <BottomBar>
          <HeroButton label={`+ ${t('catalogue.addTitle')}`} onPress={openForm} />
        </BottomBar>
      )}
    </AubeScreen>
  );
}

function Filters({ catalogue }: { catalogue: ReturnType<typeof useCatalogue> }) {
  const { t } = useTranslation();
  const { filters, setFilters } = catalogue;
  const typeChip = (type: typeof filters.type, label: string) => (
    <FilterChip label={label} selected={filters.type === type} onPress={() => setFilters({ type })} />
  );
  const stockChip = (stockState: 'INTEGRATED' | 'NOT_INTEGRATED', label: string) => {
    const selected = filters.stockState === stockState;
    const onPress = () => setFilters({ stockState: selected ? 'ALL' : stockState });
    return <FilterChip label={label} selected={selected} onPress={onPress} />;
  };
  return (
    <FilterRow>
      {typeChip('ALL', t('catalogue.filterAll'))}
      {typeChip('PRODUCT', t('catalogue.filterProducts'))}
      {typeChip('SERVICE', t('catalogue.filterServices'))}
      {filters.type !== 'SERVICE' && (
        <>
          {stockChip('INTEGRATED', t('catalogue.stockFilterIntegrated'))}
          {stockChip('NOT_INTEGRATED', t('catalogue.stockFilterNotIntegrated'))}
        </>
      )}
    </FilterRow>
  );
}

const styles = StyleSheet.create({
  content: { paddingBottom: 4 },
  form: { paddingBottom: 20 },
  more: { marginHorizontal: 20, marginTop: 14 },
});
