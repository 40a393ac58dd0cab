import type { ShopParams } from '../params/shop';
import type { Routes } from './route';

export const shopRoutes: Routes<ShopParams> = {
  Boutique: () => require('@/screens/shop/boutique/BoutiqueScreen').BoutiqueScreen,
  Commander: { fr: 'Commander', en: 'Order' },
  DemanderCheckout: { fr: 'Demande de service', en: 'Service request' },
  LeaveReview: { fr: 'Laisser un avis', en: 'Leave a review' },
  ExternalContentBrowser: () =>
    require('@/screens/shop/externalContentBrowser/ExternalContentBrowserScreen')
      .ExternalContentBrowserScreen,
  StartupBudgets: { fr: 'Budgets de démarrage', en: 'Startup budgets' },
  StartupBudgetAchat: { fr: 'Achat du budget', en: 'Buy the budget' },
  BoutiqueManage: { fr: 'Ma boutique en ligne', en: 'My online shop' },
  VisageBoutique: { fr: 'Visage de la boutique', en: 'Look of the shop' },
  ReviewsManagement: { fr: 'Avis des clients', en: 'Customer reviews' },
  Calendar: { fr: 'Calendrier', en: 'Calendar' },
};
