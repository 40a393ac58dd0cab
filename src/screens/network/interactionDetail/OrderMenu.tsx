import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { NetworkOrder } from '@/api/orders';
import { useTranslation } from '@/i18n/I18nProvider';
import type { TextKey } from '@/i18n/texts';
import { roleAllows } from '@/services/accounts/rolePermissions';
import { hasPermission, useSessionOptional } from '@/services/accounts/session';
import { Layer } from '@/ui/Layer';
import { Press } from '@/ui/press';
import { nightEdge } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { Veil } from '@/ui/Veil';
import { computeMessageActions, type MessageAction } from './orderRules';
import type { OpenMenu, OrderActions } from './useOrderActions';
import { useOrderSteps } from './useOrderSteps';

interface OrderMenuProps {
  orders: OrderActions;
  speakingId: string;
}

/** What the user can do with the order of the pressed message, in the name of who speaks. */
export function OrderMenu({ orders, speakingId }: OrderMenuProps) {
  const { menu, closeMenu } = orders;
  const order = menu ? orders.orders[menu.message.id] : undefined;
  const takeStep = useOrderSteps(orders, speakingId);
  return (
    <Layer visible={order !== undefined} onBack={closeMenu}>
      <Veil color="rgba(0, 0, 0, 0.45)" onPress={closeMenu} />
      {menu && order && (
        <Actions
          menu={menu}
          order={order}
          speakingId={speakingId}
          isSold={orders.soldOrders.sold.includes(menu.message.id)}
          isTakenBack={orders.soldOrders.takenBack.includes(menu.message.id)}
          closeMenu={closeMenu}
          takeStep={takeStep}
        />
      )}
    </Layer>
  );
}

const labels: Record<Exclude<MessageAction, 'viewStatus'>, TextKey> = {
  checkout: 'interactionDetail.checkoutButton',
  startDelivery: 'interactionDetail.startDeliveryButton',
  completeDelivery: 'interactionDetail.completeDeliveryButton',
  acceptRequest: 'interactionDetail.acceptRequestButton',
  startService: 'interactionDetail.startServiceButton',
  markServiceDone: 'interactionDetail.markServiceDoneButton',
  followLocation: 'interactionDetail.followLocationButton',
  cancelAsClient: 'interactionDetail.cancelReservationClientButton',
  cancelAsBusiness: 'interactionDetail.cancelReservationBusinessButton',
  complain: 'complaint.longPressAction',
};

interface ActionsProps {
  menu: OpenMenu;
  order: NetworkOrder;
  speakingId: string;
  isSold: boolean;
  isTakenBack: boolean;
  closeMenu: () => void;
  takeStep: ReturnType<typeof useOrderSteps>;
}

const LINE = 54;
/** What stays free under the menu's top edge, or more if it has more lines. */
const LEAST_ROOM = 260;

function Actions({ menu, order, speakingId, closeMenu, takeStep, ...sale }: ActionsProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { height } = useWindowDimensions();
  const session = useSessionOptional();
  const actions = computeMessageActions(order, {
    ...sale,
    isMine: menu.message.sender_identity_id === speakingId,
    mayDeliver: roleAllows(session?.role, 'MANAGE_DELIVERY'),
    mayBuy: speakingId !== session?.businessId || hasPermission(session, 'RESEAU_ACHETER'),
  });
  const room = Math.max(LEAST_ROOM, actions.length * LINE + 40);
  const top = Math.max(60, Math.min(menu.pressedAt - 60, height - room));
  return (
    <View
      accessibilityViewIsModal
      style={[styles.card, { top, backgroundColor: palette.bg }, nightEdge(palette)]}
    >
      {actions.map((action, index) => {
        const label = action === 'viewStatus' ? '📋 Voir le statut' : t(labels[action]);
        return (
          <Press
            key={action}
            label={label}
            onPress={() => {
              closeMenu();
              takeStep(action, menu.message, order);
            }}
            style={[styles.line, index > 0 && { borderTopWidth: 1, borderTopColor: palette.hairline }]}
          >
            <AText w={action === 'checkout' ? 700 : 500} size="body" style={styles.label}>
              {label}
            </AText>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  card: { position: 'absolute', left: 20, right: 20, borderRadius: 24, overflow: 'hidden' },
  line: { minHeight: LINE, alignItems: 'center', justifyContent: 'center', paddingHorizontal: 16 },
  label: { textAlign: 'center' },
});
