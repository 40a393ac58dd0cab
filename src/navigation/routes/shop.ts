import type { ShopParams } from '../params/shop';
import type { Routes } from './route';

export const shopRoutes: Routes<ShopParams> = {
  Boutique: () => require('@/screens/shop/boutique/BoutiqueScreen').BoutiqueScreen,
  Commander: () => require('@/screens/shop/commander/CommanderScreen').CommanderScreen,
  DemanderCheckout: () =>
    require('@/screens/shop/demanderCheckout/DemanderCheckoutScreen').DemanderCheckoutScreen,
  LeaveReview: () => require('@/screens/shop/leaveReview/LeaveReviewScreen').LeaveReviewScreen,
  ExternalContentBrowser: () =>
    require('@/screens/shop/externalContentBrowser/ExternalContentBrowserScreen')
      .ExternalContentBrowserScreen,
  StartupBudgets: {
    right: ['SOLDES_VOIR', 'RESEAU_ACHETER'],
    screen: () => require('@/screens/shop/startupBudgets/StartupBudgetsScreen').StartupBudgetsScreen,
  },
  StartupBudgetAchat: {
    right: 'RESEAU_ACHETER',
    screen: () =>
      require('@/screens/shop/startupBudgetAchat/StartupBudgetAchatScreen').StartupBudgetAchatScreen,
  },
  BoutiqueManage: {
    right: 'BOUTIQUE_GERER',
    screen: () => require('@/screens/shop/boutiqueManage/BoutiqueManageScreen').BoutiqueManageScreen,
  },
  VisageBoutique: () => require('@/screens/shop/visageBoutique/VisageBoutiqueScreen').VisageBoutiqueScreen,
  ReviewsManagement: () =>
    require('@/screens/shop/reviewsManagement/ReviewsManagementScreen').ReviewsManagementScreen,
  Calendar: () => require('@/screens/shop/calendar/CalendarScreen').CalendarScreen,
};
