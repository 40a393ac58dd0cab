import { useState } from 'react';
import { View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { FilterRows } from '@/screens/network/search/FilterRows';
import { NothingFound } from '@/screens/network/search/NothingFound';
import { ResultCard } from '@/screens/network/search/ResultCard';
import { createShopPages } from '@/screens/network/search/shopPages';
import { useResultFilters } from '@/screens/network/search/useResultFilters';
import { Sparkle } from '@/ui/badges';
import { LinkText } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { LongList } from '@/ui/LongList';
import { Notice } from '@/ui/notices';
import { SupplierHand } from '@/ui/SupplierHand';
import { AboveKeyboard, AubeScreen, useScrollEnd } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { availabilityOf, supplierCard } from './supplierCard';
import { type ReapproEntry, useReapproEntry } from './useReapproEntry';

/** Restocks one article: its suppliers side by side, and a search for others. */
export function ReapproEntryScreen() {
  const { t } = useTranslation();
  const entry = useReapproEntry();
  const results = useResultFilters();
  const [pages] = useState(() => createShopPages());
  const scrollEnd = useScrollEnd();
  const { article, search } = entry;
  return (
    <AubeScreen>
      <AubeHeader title={article?.name ?? t('reappro.title')} screen="ReapproEntry" />
      {article ? (
        <AboveKeyboard>
          <LongList
            data={results.apply(search.results)}
            keyExtractor={(candidate) => candidate.businessId}
            renderItem={({ item }) => (
              <ResultCard candidate={item} pages={pages} onPress={entry.openResult} />
            )}
            contentContainerStyle={{ paddingBottom: scrollEnd }}
            ListHeaderComponent={
              <>
                <Suppliers entry={entry} />
                <SectionLabel>{t('reappro.addSupplierSectionTitle')}</SectionLabel>
                <SearchBar
                  placeholder={t('reappro.searchPlaceholder')}
                  value={search.query}
                  onChangeText={search.setQuery}
                  onSubmitEditing={search.search}
                  returnKeyType="search"
                />
                {entry.message && <Notice>{entry.message}</Notice>}
                {search.results.length > 0 && <FilterRows search={search} results={results} />}
              </>
            }
            ListEmptyComponent={
              search.searching && search.results.length === 0 && !search.searched ? (
                <LoadingBars count={2} />
              ) : (
                <NothingFound search={search} results={results} />
              )
            }
          />
        </AboveKeyboard>
      ) : (
        <LoadingBars count={1} height={260} />
      )}
    </AubeScreen>
  );
}

function Suppliers({ entry }: { entry: ReapproEntry }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { links, offers, front, frontLink } = entry;
  if (!frontLink) return <EmptyList>{t('reappro.emptyText')}</EmptyList>;
  return (
    <>
      <SupplierHand
        items={links.map((link) => supplierCard(link, offers.get(link.supplier_article_id ?? ''), format, t))}
        front={front}
        onChangeFront={entry.setFront}
        onFrontPress={entry.order}
        primaryLabel={t('reappro.primarySupplierTag')}
      />
      <AText
        size="detail"
        style={{ color: palette.muted, textAlign: 'center', paddingHorizontal: 24, marginTop: 8 }}
      >
        {t('reappro.handCaption', { count: links.length })}
      </AText>
      <View
        style={{
          flexDirection: 'row',
          justifyContent: 'center',
          alignItems: 'center',
          gap: 6,
          marginVertical: 8,
        }}
      >
        <Sparkle size={14} />
        <AText w={600} size="detail">
          {t('reappro.handEmpowermentLine')}
        </AText>
      </View>
      {availabilityOf(frontLink, offers.get(frontLink.supplier_article_id ?? '')) === 'NON' && (
        <Notice>{t('reappro.ruptureNote')}</Notice>
      )}
      <LinkText label={t('reappro.removeAction')} onPress={entry.remove} />
    </>
  );
}
