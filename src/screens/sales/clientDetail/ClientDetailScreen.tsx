import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { hasPermission, useSession } from '@/services/accounts/session';
import { formatDateMedium } from '@/services/dates';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LongListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { TraceabilityHistory } from '@/ui/TraceabilityHistory';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { ClientHeader } from './ClientHeader';
import { EngagementCard } from './EngagementCard';
import { NotesCard } from './NotesCard';
import { type ClientDetail, useClientDetail } from './useClientDetail';

/** One customer: purchases, what is still open, notes, and the way to all of it. */
export function ClientDetailScreen() {
  const { t } = useTranslation();
  const client = useClientDetail();
  if (client.customer && client.edit.open) return <EditClient edit={client.edit} />;
  return (
    <AubeScreen>
      {client.customer ? (
        <Client client={client} />
      ) : (
        <>
          <AubeHeader title={t('clients.title')} screen="ClientDetail" />
          <LoadingBars count={2} height={140} />
        </>
      )}
    </AubeScreen>
  );
}

function Client({ client }: { client: ClientDetail }) {
  const format = useAmountFormat('books');
  const { t, language } = useTranslation();
  const session = useSession();
  const params = useParams<'ClientDetail'>();
  const { businessId, userId, customerId } = params;
  const navigation = useNavigation();
  const scrollEnd = useScrollEnd();
  const customer = client.customer!;
  const canQuote = hasPermission(session, 'DEVIS_GERER');
  return (
    <>
      <LongListCard
        data={client.purchases}
        keyExtractor={(purchase) => purchase.saleId}
        renderItem={({ item }) => (
          <ListRow
            title={item.articlesSummary || t('saleDetail.title')}
            subtitle={formatDateMedium(item.saleDate, language)}
            amount={format(item.totalAmount)}
            onPress={() => navigation.navigate('SaleDetail', { businessId, userId, saleId: item.saleId })}
          />
        )}
        contentContainerStyle={{ paddingBottom: canQuote ? 24 : scrollEnd }}
        ListHeaderComponent={
          <>
            <ClientHeader client={client} />
            <View style={styles.tiles}>
              <Tile label={t('clientDetail.purchases')} value={String(client.purchases.length)} />
              <Tile label={t('clientDetail.totalAmount')} value={format(client.total)} />
            </View>
            <EngagementCard
              tone="red"
              title={t('clientDetail.debtInProgress')}
              engagements={client.debts}
              onPress={(debtId) => navigation.navigate('DebtDetail', { businessId, userId, debtId })}
            />
            <EngagementCard
              tone="amber"
              title={t('clientDetail.changeInProgress')}
              engagements={client.changeDues}
              onPress={(changeDueId) =>
                navigation.navigate('ChangeDueDetail', { businessId, userId, changeDueId })
              }
            />
            <SectionLabel>{t('clientDetail.notesCardTitle')}</SectionLabel>
            <NotesCard
              notes={client.notes}
              onPress={() =>
                navigation.navigate('ClientNotes', { ...params, customerName: customer.full_name })
              }
            />
            <SectionLabel>{t('clientDetail.purchaseHistoryTitle')}</SectionLabel>
          </>
        }
        ListEmptyComponent={<EmptyList>{t('clientDetail.emptyPurchases')}</EmptyList>}
        ListFooterComponent={
          <View style={styles.changes}>
            <TraceabilityHistory
              collapsible
              entityType="CUSTOMER"
              entityId={customerId}
              createdAt={customer.created_at}
              fieldLabels={{ full_name: 'Nom', phone_number: 'Telephone' }}
            />
          </View>
        }
      />
      {canQuote && (
        <BottomBar>
          <HeroButton
            label={t('clientDetail.createQuoteButton')}
            onPress={() =>
              navigation.navigate('QuoteForm', {
                businessId,
                userId,
                prefillCustomerId: customerId,
                prefillCustomerName: customer.full_name,
                prefillCustomerPhone: customer.phone_number ?? undefined,
              })
            }
          />
        </BottomBar>
      )}
    </>
  );
}

function Tile({ label, value }: { label: string; value: string }) {
  const { palette } = useAube();
  return (
    <GlassCard mt={0} pad={[14, 16]} style={styles.tile}>
      <AText size="detail" style={{ color: palette.muted }}>
        {label}
      </AText>
      <AText w={700} numberOfLines={1} adjustsFontSizeToFit size="figure">
        {value}
      </AText>
    </GlassCard>
  );
}

function EditClient({ edit }: Pick<ClientDetail, 'edit'>) {
  const { t } = useTranslation();
  return (
    <AubeScreen>
      <AubeHeader
        title={t('clientDetail.editTitle')}
        screen="ClientDetail"
        onBack={() => edit.setOpen(false)}
      />
      <FormFrame
        error={edit.error}
        bar={
          <HeroButton
            label={t('common.save')}
            disabled={!edit.canSave}
            loading={edit.busy}
            onPress={edit.save}
          />
        }
      >
        <GlassCard pad={[8, 18, 20, 18]}>
          <Field
            label={t('clientDetail.nameLabel')}
            value={edit.form.name}
            onChangeText={(name) => edit.change({ name })}
          />
          <FormLabel>{t('clientDetail.phoneLabel')}</FormLabel>
          <PhoneNumberInput value={edit.form.phone} onChangeValue={(phone) => edit.change({ phone })} />
        </GlassCard>
      </FormFrame>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  changes: { marginHorizontal: 20, marginTop: 14 },
  tiles: { flexDirection: 'row', gap: 12, marginHorizontal: 20, marginTop: 14 },
  tile: { flex: 1, marginHorizontal: 0, gap: 2 },
});
