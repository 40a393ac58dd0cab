import type { ShopParams } from '../params/shop';
import type { Routes } from './route';

export const shopRoutes: Routes<ShopParams> = {
  Boutique: () => require('@/screens/shop/boutique/BoutiqueScreen').BoutiqueScreen,
  Commander: { fr: 'Commander', en: 'Order' },
  DemanderCheckout: { fr: 'Demande de service', en: 'Service request' },
  LeaveReview: () => require('@/screens/shop/leaveReview/LeaveReviewScreen').LeaveReviewScreen,
  ExternalContentBrowser: () =>
    require('@/screens/shop/externalContentBrowser/ExternalContentBrowserScreen')
      .ExternalContentBrowserScreen,
  StartupBudgets: { fr: 'Budgets de démarrage', en: 'Startup budgets' },
  StartupBudgetAchat: { fr: 'Achat du budget', en: 'Buy the budget' },
  BoutiqueManage: () => require('@/screens/shop/boutiqueManage/BoutiqueManageScreen').BoutiqueManageScreen,
  VisageBoutique: () => require('@/screens/shop/visageBoutique/VisageBoutiqueScreen').VisageBoutiqueScreen,
  ReviewsManagement: () =>
    require('@/screens/shop/reviewsManagement/ReviewsManagementScreen').ReviewsManagementScreen,
  Calendar: () => require('@/screens/shop/calendar/CalendarScreen').CalendarScreen,
};
