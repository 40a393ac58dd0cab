import { useState } from 'react';
import { SectionList, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import type { StockListEntry, StockListFilters } from '@/services/catalogue/stock';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { Press } from '@/ui/press';
import { AboveKeyboard, AubeScreen, useScrollEnd } from '@/ui/screen';
import { FilterChip, FilterRow } from '@/ui/tags';
import { AText, ItemName } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { unitLabel } from '@/ui/unitLabel';
import { STOCK_STATES, stockColors } from './stockStates';
import { useStock } from './useStock';

type Row = { product: StockListEntry } | { notIntegrated: { id: string; name: string } };

/** The products under stock control, and those that are not yet. */
export function StockScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const stock = useStock();
  const [chosen, setIntegrating] = useState<boolean | null>(null);
  // While nothing is counted, there is nothing else to see here.
  const integrating = chosen ?? !stock.isTracked;

  const open = (route: 'StockCard' | 'Article', articleId: string) =>
    navigation.navigate(route, { businessId, userId, articleId });
  const products = stock.entries.map((product): Row => ({ product }));
  const others = stock.notIntegrated.map((notIntegrated): Row => ({ notIntegrated }));

  return (
    <AubeScreen>
      <AubeHeader title={t('stock.title')} screen="Stock" />
      <AboveKeyboard>
        <SectionList
          sections={[
            { key: 'products', data: products },
            { key: 'others', data: integrating ? others : [] },
          ]}
          keyExtractor={(row) => ('product' in row ? row.product.article.id : row.notIntegrated.id)}
          renderItem={({ item }) =>
            'product' in item ? (
              <ProductRow entry={item.product} onPress={() => open('StockCard', item.product.article.id)} />
            ) : (
              <NotIntegratedRow
                name={item.notIntegrated.name}
                onPress={() => open('Article', item.notIntegrated.id)}
              />
            )
          }
          renderSectionHeader={({ section }) =>
            section.key === 'others' && others.length > 0 ? (
              <IntegrateBand open={integrating} onPress={() => setIntegrating(!integrating)} />
            ) : null
          }
          renderSectionFooter={({ section }) => {
            if (section.key === 'others') return null;
            if (stock.loading) return <LoadingBars />;
            if (products.length === 0) {
              return (
                <>
                  <EmptyList>{t('stock.empty')}</EmptyList>
                  {!stock.isTracked && others.length === 0 && (
                    <OutlineButton
                      label={`+ ${t('catalogue.addTitle')}`}
                      onPress={() => navigation.navigate('Catalogue', { adds: true })}
                      style={{ marginHorizontal: 20, marginTop: 20 }}
                    />
                  )}
                </>
              );
            }
            if (stock.remaining === 0) return null;
            return (
              <View style={styles.more}>
                <LinkText label={t('stock.loadMore', { count: stock.remaining })} onPress={stock.showMore} />
              </View>
            );
          }}
          ListHeaderComponent={
            <>
              <SearchBar
                placeholder={t('stock.searchPlaceholder')}
                value={stock.filters.search}
                onChangeText={(search) => stock.setFilters({ search })}
              />
              <StateFilter state={stock.filters.state} onChange={(state) => stock.setFilters({ state })} />
            </>
          }
          stickySectionHeadersEnabled={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={{ paddingBottom: useScrollEnd() }}
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

type StateChoice = NonNullable<StockListFilters['state']>;

function StateFilter({ state, onChange }: { state: StateChoice; onChange: (state: StateChoice) => void }) {
  const { t } = useTranslation();
  const chip = (choice: StateChoice, label: string) => (
    <FilterChip label={label} selected={state === choice} onPress={() => onChange(choice)} />
  );
  return (
    <FilterRow>
      {chip('ALL', t('stock.filterAll'))}
      {chip('LOW', t('stock.filterLow'))}
      {chip('OUT', t('stock.filterOut'))}
    </FilterRow>
  );
}

function ProductRow({ entry, onPress }: { entry: StockListEntry; onPress: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { article, currentStock, state } = entry;
  const { text, tone } = STOCK_STATES[state];
  const unit = unitLabel(article.unit_of_measure, t);
  return (
    <ListRow
      card
      label={`${article.name}, ${currentStock} ${unit}, ${t(text)}`}
      title={article.name}
      tags={[{ label: t(text), tone }]}
      amount={String(currentStock)}
      amountStyle={{ fontSize: textSize.figure, color: stockColors(palette, state).text }}
      note={unit}
      onPress={onPress}
    />
  );
}

function IntegrateBand({ open, onPress }: { open: boolean; onPress: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <Press
      label={t('stock.integrateTitle')}
      aria-expanded={open}
      onPress={onPress}
      style={[styles.band, { backgroundColor: palette.brandSoft }]}
    >
      <AText w={600} size="body" style={{ flex: 1, color: palette.brand }}>
        {t('stock.integrateTitle')}
      </AText>
      <Icon d={open ? icons.up : icons.down} color={palette.brand} size={20} stroke={2.2} />
    </Press>
  );
}

function NotIntegratedRow({ name, onPress }: { name: string; onPress: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <Press
      label={`${name}, ${t('stock.integrateAction')}`}
      onPress={onPress}
      style={[styles.other, { borderBottomColor: palette.hairline }]}
    >
      <ItemName size="body" style={{ flex: 1 }}>
        {name}
      </ItemName>
      <AText w={600} size="message" style={{ color: palette.brand }}>
        {t('stock.integrateAction')}
      </AText>
    </Press>
  );
}

const styles = StyleSheet.create({
  more: { marginTop: 20 },
  band: {
    marginTop: 20,
    marginHorizontal: 20,
    marginBottom: 4,
    minHeight: 54,
    borderRadius: 20,
    paddingHorizontal: 18,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
  other: {
    marginHorizontal: 26,
    minHeight: 52,
    borderBottomWidth: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
  },
});
