import { StyleSheet, View } from 'react-native';
import { getBusinessStartupBudgets, type StartupBudget } from '@/api/checkout';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import { OutlineButton } from '@/ui/buttons';
import { AubeHeader } from '@/ui/header';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { LongList } from '@/ui/LongList';
import { AmountRow, Notice } from '@/ui/notices';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import type { TagTone } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useCachedLoad } from '@/ui/useCachedLoad';

/** After a failed read the last list stays. */
interface Read {
  budgets?: StartupBudget[];
  error: string | null;
}

/** The deposits out of which a business can buy what its booked services need. */
export function StartupBudgetsScreen() {
  const { t } = useTranslation();
  const { businessId } = useParams<'StartupBudgets'>();
  const paddingBottom = useScrollEnd();
  const { data, loading, reload } = useCachedLoad(
    `startup budgets:${businessId}`,
    async (): Promise<Read> => {
      const reply = await getBusinessStartupBudgets(businessId);
      return {
        budgets: reply.data?.budgets ?? data?.budgets,
        error: reply.data ? null : (reply.errorMessage ?? t('commander.genericError')),
      };
    },
  );
  const { budgets, error } = data ?? {};
  return (
    <AubeScreen>
      <AubeHeader title={t('startupBudgets.title')} screen="StartupBudgets" />
      {error && (
        <>
          <Notice>{error}</Notice>
          <OutlineButton label={t('common.retry')} onPress={reload} style={styles.retry} />
        </>
      )}
      {loading ? (
        <LoadingBars count={2} height={140} />
      ) : (
        budgets && (
          <LongList
            data={budgets}
            keyExtractor={({ escrowId }) => escrowId}
            renderItem={({ item }) => <Budget budget={item} />}
            contentContainerStyle={{ paddingBottom }}
            ListEmptyComponent={<Notice tone="amber">{t('startupBudgets.empty')}</Notice>}
          />
        )
      )}
    </AubeScreen>
  );
}

const AVAILABILITY: Record<string, { text: 'Yes' | 'No'; tone: TagTone }> = {
  OUI: { text: 'Yes', tone: 'green' },
  NON: { text: 'No', tone: 'red' },
};

function Budget({ budget }: { budget: StartupBudget }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const money = useAmountFormat('books');
  const { serviceName, availableAmount, spentAmount, items } = budget;
  return (
    <GlassCard>
      <AText w={700} size="lead">
        {serviceName ?? t('startupBudgets.unnamedService')}
      </AText>
      <AmountRow
        label={t('startupBudgets.availableLabel')}
        value={money(availableAmount)}
        color={palette.brand}
      />
      {spentAmount > 0 && <AmountRow label={t('startupBudgets.spentLabel')} value={money(spentAmount)} />}
      {items.map((item) => (
        <View key={item.id} style={[styles.resource, { borderColor: palette.hairline }]}>
          <AText w={600} size="item">
            {item.quantity > 1 ? `${item.quantity} x ${item.name}` : item.name}
          </AText>
          {item.suppliers.length === 0 && (
            <AText size="detail" style={{ color: palette.muted }}>
              {t('startupBudgets.noSupplier')}
            </AText>
          )}
          {item.suppliers.map((supplier) => (
            <Supplier key={supplier.linkId} supplier={supplier} item={item} budget={budget} />
          ))}
        </View>
      ))}
    </GlassCard>
  );
}

type Resource = StartupBudget['items'][number];

interface SupplierProps {
  supplier: Resource['suppliers'][number];
  item: Resource;
  budget: StartupBudget;
}

function Supplier({ supplier, item, budget: { escrowId, availableAmount } }: SupplierProps) {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const { businessId } = useParams<'StartupBudgets'>();
  const { userId } = useSession();
  // Whoever sees the balances sees the budgets too, but may not spend them.
  const { allowed: mayBuy } = useBusinessPermission(businessId, userId, 'RESEAU_ACHETER');
  const { supplierArticleId, supplierBusinessId, supplierBusinessName, availability } = supplier;
  const { text, tone } = AVAILABILITY[availability] ?? { text: 'Unknown', tone: 'grey' };
  return (
    <ListRow
      title={supplierBusinessName}
      subtitle={supplier.supplierArticleLabel}
      tags={[{ label: t(`startupBudgets.available${text}`), tone }]}
      disabled={!mayBuy || availability === 'NON' || !supplierArticleId || availableAmount <= 0}
      onPress={() =>
        navigation.navigate('StartupBudgetAchat', {
          businessId,
          escrowId,
          quoteItemId: item.id,
          resourceName: item.name,
          supplierBusinessId,
          supplierBusinessName,
          supplierArticleId: supplierArticleId ?? '',
          availableAmount,
        })
      }
    />
  );
}

const styles = StyleSheet.create({
  retry: { marginTop: 12, marginHorizontal: 20 },
  resource: { marginTop: 12, paddingTop: 12, borderTopWidth: 1 },
});
