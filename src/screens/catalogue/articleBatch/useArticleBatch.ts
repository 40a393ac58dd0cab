import { useFocusEffect, useRoute } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { getOrderById } from '@/api/orders';
import { computePriceFigures } from '@/engine/costing/fairPrice';
import { getPrixJusteMinMarginRate, refreshPrixJusteMinMarginRate } from '@/engine/costing/minMarginRate';
import { computeAverageOperationalCostPerSale } from '@/engine/costing/operationalCost';
import { getUnitCost, recordUnitCostChange } from '@/engine/costing/unitCost';
import type { RootParams } from '@/navigation/params';
import { useNavigation } from '@/navigation/useNavigation';
import { getArticleById, updateArticle } from '@/services/catalogue/articles';
import {
  countUnlistedPaidOrders,
  getRecognizedReapproExpensesForArticle,
  type RecognizedExpense,
} from '@/services/catalogue/reapproExpenses';
import { inTime } from '@/services/inTime';
import { countsInF } from '@/services/shop/money';
import { readUnsigned } from '@/ui/readNumber';
import { showAnswer } from '@/ui/showAnswer';
import { useAfterPull } from '@/ui/useAfterPull';
import { useShownCurrency } from '@/ui/useAmountFormat';
import { useSubmission } from '@/ui/useSubmission';

/** On a slow line a conversation opens at its end rather than much later at the order. */
const PATIENCE_MS = 3000;

async function load({ articleId, businessId }: RootParams['ArticleBatch']) {
  const article = await getArticleById(articleId);
  return {
    name: article?.name ?? '',
    price: article?.selling_price ?? 0,
    unitCost: await getUnitCost(articleId),
    operationalCost: await computeAverageOperationalCostPerSale(businessId),
    minimumRate: await getPrixJusteMinMarginRate(),
    expenses: await getRecognizedReapproExpensesForArticle(articleId),
    // Whoever may not see all purchases would divide the sum of some by the quantity of all.
    seesAll: (await countUnlistedPaidOrders(articleId)) === 0,
  };
}

type Loaded = Awaited<ReturnType<typeof load>>;

/** What an article costs by what its restocking cost, and the price that leaves enough. */
export function useArticleBatch() {
  const route = useRoute().params as RootParams['ArticleBatch'];
  const { articleId, businessId, userId } = route;
  const navigation = useNavigation();
  const [shown, setShown] = useState<Loaded | null>(null);
  const [quantity, setQuantity] = useState('');
  const saving = useSubmission();
  const applying = useSubmission();

  const show = (loaded: Loaded) => {
    setShown(loaded);
    const known = loaded.seesAll && loaded.unitCost?.lastQuantityObtained;
    if (known) setQuantity((typed) => typed || String(known));
  };
  useFocusEffect(
    useCallback(() => {
      // What it brings counts from the next visit on.
      refreshPrixJusteMinMarginRate().catch(() => {});
      return showAnswer(load({ articleId, businessId, userId }), show, (error) =>
        console.warn('[DIAG recette2 load erreur]', error),
      );
    }, [articleId, businessId, userId]),
  );

  // The quantity is left alone: somebody may be typing it.
  useAfterPull(async () => setShown(await load(route)));

  const hasCents = !countsInF(useShownCurrency());
  const totalSpent = (shown?.expenses ?? []).reduce((sum, expense) => sum + expense.amount, 0);
  const obtained = readUnsigned(quantity);
  const figures =
    shown?.unitCost && computePriceFigures({ ...shown, unitCost: shown.unitCost.unitCostValue, hasCents });

  return {
    shown,
    figures,
    totalSpent,
    quantity,
    setQuantity,
    canSave: Boolean(shown?.expenses.length && obtained),
    saving: saving.busy,
    applying: applying.busy,
    error: saving.error ?? applying.error,
    save: () =>
      saving.submit(async () => {
        if (!shown?.expenses.length || !obtained) return;
        await recordUnitCostChange({
          articleId,
          businessId,
          newValue: totalSpent / obtained,
          precisionLevel: 'INITIAL',
          reasonCode: shown.unitCost ? 'NEW_QUANTITY' : 'INITIAL_ESTIMATE',
          lastQuantityObtained: obtained,
        });
        show(await load(route));
      }),
    applyFairPrice: () =>
      applying.submit(async () => {
        if (!figures?.fairPrice) return;
        await updateArticle(articleId, { sellingPrice: figures.fairPrice }, userId);
        navigation.goBack();
      }),
    openOrder: async ({ networkInteractionId: interactionId, networkOrderId }: RecognizedExpense) => {
      if (!interactionId) return;
      const reply = networkOrderId ? await inTime(getOrderById(networkOrderId), PATIENCE_MS) : 'late';
      const order = reply === 'late' ? null : reply.data?.order;
      const targetMessageId = order?.source_message_id ?? undefined;
      if (navigation.isFocused()) {
        navigation.push('InteractionDetail', { businessId, userId, interactionId, targetMessageId });
      }
    },
  };
}

export type ArticleBatch = ReturnType<typeof useArticleBatch>;
