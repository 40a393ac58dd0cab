import { useRef } from 'react';
import { type FlatList, StyleSheet, View } from 'react-native';
import type { IdentityLookup } from '@/api/network';
import { useTranslation } from '@/i18n/I18nProvider';
import { AubePageTitle } from '@/navigation/AubePageTitle';
import { useTabBarRoom } from '@/navigation/AubeTabBar';
import { AubeTabHeader } from '@/navigation/AubeTabHeader';
import { useNavigation } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { formatDateShort } from '@/services/dates';
import type { CustomerWithStats } from '@/services/sales/customers';
import { PageEnd } from '@/ui/BottomBar';
import { Avatar } from '@/ui/badges';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { SearchBar } from '@/ui/fields';
import { LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { FilterChip, FilterRow, type TagProps } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useRevealedEnd } from '@/ui/useRevealedEnd';
import { type ClientsFilter, colorIndexOf, maskToFirstAndLastTwo } from './clients';
import { NewClientForm } from './NewClientForm';
import { useClients } from './useClients';
import { useNewClient } from './useNewClient';

/** The customers of the business: what they bought, what they owe and what they are owed. */
export function ClientsScreen() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const navigation = useNavigation();
  const clients = useClients();
  const newClient = useNewClient(clients.reload);
  const list = useRef<FlatList>(null);
  const tabBarRoom = useTabBarRoom();
  const { reveal, onListSize, onEndLayout } = useRevealedEnd(list);

  const open = ({ id }: { id: string }) =>
    navigation.navigate('ClientDetail', { businessId, userId, customerId: id });
  const openForm = () => {
    newClient.setOpen(true);
    reveal();
  };

  return (
    <AubeScreen>
      <AboveKeyboard>
        <LongListCard
          ref={list}
          data={clients.entries}
          keyExtractor={(customer) => customer.id}
          renderItem={({ item }) => (
            <ClientRow customer={item} identity={clients.identityOf(item)} onPress={() => open(item)} />
          )}
          onContentSizeChange={onListSize}
          contentContainerStyle={{ paddingBottom: tabBarRoom + (newClient.open ? 0 : BUTTON_ROOM) }}
          ListHeaderComponent={
            <>
              <AubeTabHeader />
              <AubePageTitle title={t('clients.title')} screen="Clients" />
              <SearchBar
                placeholder={t('clients.searchPlaceholder')}
                value={clients.filters.search}
                onChangeText={(search) => clients.setFilters({ search })}
              />
              <Filters
                filter={clients.filters.filter}
                onChange={(filter) => clients.setFilters({ filter })}
              />
            </>
          }
          ListEmptyComponent={
            clients.loading ? <LoadingBars count={5} /> : <EmptyList>{t('clients.empty')}</EmptyList>
          }
          ListFooterComponent={
            <>
              {clients.remaining > 0 && (
                <OutlineButton
                  label={t('clients.loadMore', { count: clients.remaining })}
                  onPress={clients.showMore}
                  style={styles.more}
                />
              )}
              {newClient.open && (
                <View onLayout={onEndLayout}>
                  <NewClientForm client={newClient} onUseExisting={open} />
                </View>
              )}
            </>
          }
        />
      </AboveKeyboard>
      {!newClient.open && (
        <View style={[styles.add, { paddingBottom: tabBarRoom - 8 }]}>
          <PageEnd />
          <HeroButton label={t('clients.addTitle')} onPress={openForm} />
        </View>
      )}
    </AubeScreen>
  );
}

function Filters({ filter, onChange }: { filter: ClientsFilter; onChange: (filter: ClientsFilter) => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const chip = (choice: ClientsFilter, label: string, tint?: { bg: string; accent: string }) => (
    <FilterChip label={label} tint={tint} selected={filter === choice} onPress={() => onChange(choice)} />
  );
  return (
    <FilterRow>
      {chip('ALL', t('clients.filterAll'))}
      {chip('DEBT', t('clients.filterDebt'), palette.red)}
      {chip('CHANGE', t('clients.filterChange'), palette.amber)}
      {chip('NONE', t('clients.filterNone'))}
    </FilterRow>
  );
}

interface ClientRowProps {
  customer: CustomerWithStats;
  identity?: IdentityLookup;
  onPress: () => void;
}

function ClientRow({ customer, identity, onPress }: ClientRowProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const format = useAmountFormat();
  const { full_name: name, phone_number: phone, currentDebt, currentChangeDue, lastPurchaseDate } = customer;
  const purchases = t('clients.purchasesCount', {
    count: customer.totalPurchasesCount,
    amount: format(customer.totalPurchasesAmount),
  });
  const tags: TagProps[] = [];
  if (currentDebt > 0)
    tags.push({ label: t('clients.debtBadge', { amount: format(currentDebt) }), tone: 'red' });
  if (currentChangeDue > 0) {
    tags.push({ label: t('clients.changeBadge', { amount: format(currentChangeDue) }), tone: 'amber' });
  }
  const date = lastPurchaseDate ? formatDateShort(lastPurchaseDate, language) : '—';
  return (
    <ListRow
      picture={
        <Avatar
          name={name}
          photoUri={identity?.found ? identity.photoUri : null}
          index={colorIndexOf(name)}
        />
      }
      label={[name, purchases, ...tags.map((tag) => tag.label), date].join(', ')}
      title={name}
      subtitle={phone && maskToFirstAndLastTwo(phone)}
      tags={tags}
      note={date}
      onPress={onPress}
    >
      <AText size="detail" style={{ color: palette.muted }}>
        {purchases}
      </AText>
    </ListRow>
  );
}

const BUTTON_ROOM = 72;

const styles = StyleSheet.create({
  more: { marginHorizontal: 20, marginTop: 14 },
  add: {
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    paddingHorizontal: 20,
    pointerEvents: 'box-none',
  },
});
