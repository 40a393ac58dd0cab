import type { ApiResult } from '@/api/client';
import type { InteractionMessage } from '@/api/conversations';
import {
  acceptServiceRequest,
  cancelReservationOrder,
  completeDelivery,
  getReservationContract,
  getStartupBudgetSpends,
  markServiceDone,
  type NetworkOrder,
  startDelivery,
  startService,
} from '@/api/orders';
import { isDecision } from '@/api/replies';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { ALREADY_SOLD } from '@/services/sales/soldOrders';
import { getDeposit } from '@/services/shop/orderState';
import { useSorimoConfirm } from '@/ui/confirm';
import { friendlyError } from '@/ui/friendlyError';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import type { RefundRuleTexts } from '@/ui/RefundRule';
import { useAmountFormat } from '@/ui/useAmountFormat';
import { refundRules } from '../refundRules';
import { type MessageAction, readOrderedCart, toComplaintSource } from './orderRules';
import type { OrderActions } from './useOrderActions';

type Canceller = 'CLIENT' | 'PROFESSIONAL';

/** Does what was chosen in the menu of an order. */
export function useOrderSteps(orders: OrderActions, speakingId: string) {
  const { userId, businessId } = useParams<'InteractionDetail'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const { tellFailure } = useOutcomeDialogs();
  const format = useAmountFormat('books');

  /** Asks the service for a step; what it throws instead of answering is nothing that the user could have known. */
  const ask = async <Data>(
    request: () => Promise<ApiResult<Data>>,
    { noReason = '', onDone }: { noReason?: string; onDone: (data: Data | null) => void },
  ) => {
    let reply: ApiResult<Data> | undefined;
    let failure: unknown;
    await orders.runBusy(async () => {
      try {
        reply = await orders.act(request);
      } catch (thrown) {
        failure = thrown;
      }
    });
    if (!reply) {
      await confirm({
        icon: 'alert-circle-outline',
        tone: 'danger',
        title: t('interactionDetail.unexpectedErrorTitle'),
        message: friendlyError(failure),
        confirmLabel: t('common.ok'),
      });
    } else if (reply.success) onDone(reply.data ?? null);
    else await tellFailure(reply.errorMessage ?? noReason);
  };

  const handleGoToCheckout = (message: InteractionMessage, order: NetworkOrder) =>
    orders.runBusy(async () => {
      try {
        const prefillCartLines = await readOrderedCart(
          message.order_data ?? [],
          order,
          businessId,
          message.card_data,
        );
        // Sold a moment ago, it may still be offered.
        if ((await orders.checkSoldMessages()).includes(message.id)) {
          throw new Error(ALREADY_SOLD);
        }
        // Stacked: a sale that is open below keeps its own cart.
        navigation.push('Vente', {
          userId,
          businessId: order.business_id,
          prefillCartLines,
          sourceMessageId: message.id,
          paidOnline: getDeposit(order) || undefined,
        });
      } catch (failure) {
        await tellFailure(friendlyError(failure));
      }
    });

  const openMap = ({ id }: NetworkOrder) => navigation.navigate('Livraison', { orderId: id });

  const handleToggleDelivery = (order: NetworkOrder, isStart: boolean) => {
    const { id, delivery_latitude: latitude, delivery_longitude: longitude } = order;
    const request = () =>
      isStart ? startDelivery(id, latitude ?? undefined, longitude ?? undefined) : completeDelivery(id);
    return ask(request, {
      noReason: 'Echec sans message.',
      onDone: (data) => {
        if (data) orders.changeOrder(id, { delivery_status: data.deliveryStatus });
        if (data && isStart && latitude != null && navigation.isFocused()) openMap(order);
      },
    });
  };

  const handleServiceAction = ({ id }: NetworkOrder, step: typeof startService) =>
    ask(() => step(id), {
      onDone: (data) => data && orders.changeOrder(id, { request_status: data.requestStatus }),
    });

  /** What the contract says of the deposit, for whoever cancels. */
  const readRules = async (order: NetworkOrder, actor: Canceller): Promise<RefundRuleTexts[]> => {
    if (getDeposit(order) === 0) return [];
    const [contract, budget] = await Promise.all([
      getReservationContract(order.id),
      getStartupBudgetSpends(order.id),
    ]);
    // With either of them unknown the sums may be others, and nobody loses money unawares.
    for (const { data, status, errorMessage } of [contract, budget]) {
      if (data || isDecision(status)) continue;
      // A dead line lets nothing be cancelled; a service that is unwell may do so all the same.
      if (status === undefined) throw new Error(errorMessage);
      return [{ text: t('demanderCheckout.contractRulesError'), isBad: true }];
    }
    if (!contract.data?.contract) return [];
    const spends = budget.data?.active ? budget.data : null;
    const booking = { contract: contract.data.contract, order, budget: spends };
    const money = (amount: number) => format(amount, order.currency);
    return refundRules(booking, { t, money }).filter(({ by }) => by === actor);
  };

  const handleCancelReservation = async (messageId: string, order: NetworkOrder, actor: Canceller) => {
    const { id } = order;
    let rules: RefundRuleTexts[] = [];
    try {
      await orders.runWaiting(messageId, async () => {
        rules = await readRules(order, actor);
      });
    } catch (failure) {
      await tellFailure(friendlyError(failure));
      return;
    }
    // It may have taken long: nobody is asked in the middle of a sale.
    if (!navigation.isFocused()) return;
    const isSure = await confirm({
      icon: 'calendar-outline',
      tone: 'danger',
      title: t('interactionDetail.cancelReservationTitle'),
      message: t(
        actor === 'CLIENT'
          ? 'interactionDetail.cancelReservationClientConfirm'
          : 'interactionDetail.cancelReservationBusinessConfirm',
      ),
      rules,
      confirmLabel: t('interactionDetail.cancelReservationConfirmButton'),
      cancelLabel: t('common.cancel'),
    });
    if (!isSure) return;
    await ask(() => cancelReservationOrder(id, actor), {
      onDone: () => orders.changeOrder(id, { request_status: 'ANNULEE' }),
    });
  };

  return (action: MessageAction, message: InteractionMessage, order: NetworkOrder): unknown => {
    switch (action) {
      case 'checkout':
        return handleGoToCheckout(message, order);
      case 'startDelivery':
      case 'completeDelivery':
        return handleToggleDelivery(order, action === 'startDelivery');
      case 'acceptRequest':
        return handleServiceAction(order, acceptServiceRequest);
      case 'startService':
        return handleServiceAction(order, startService);
      case 'markServiceDone':
        return handleServiceAction(order, markServiceDone);
      case 'followLocation':
        return openMap(order);
      case 'cancelAsClient':
        return handleCancelReservation(message.id, order, 'CLIENT');
      case 'cancelAsBusiness':
        return handleCancelReservation(message.id, order, 'PROFESSIONAL');
      case 'viewStatus':
        return navigation.navigate('OrderStatus', { orderId: order.id });
      case 'complain':
        return navigation.navigate('Complaint', {
          businessId: order.business_id,
          sourceType: toComplaintSource(order),
          sourceEntityId: order.id,
          plaintiffIdentityId: speakingId,
        });
    }
  };
}
