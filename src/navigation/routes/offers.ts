import type { OffersParams } from '../params/offers';
import type { Routes } from './route';

export const offersRoutes: Routes<OffersParams> = {
  OpportunityTypeSelect: () =>
    require('@/screens/offers/opportunityTypeSelect/OpportunityTypeSelectScreen').OpportunityTypeSelectScreen,
  ReferenceEvent: () => require('@/screens/offers/referenceEvent/ReferenceEventScreen').ReferenceEventScreen,
  ReferencePromotion: () =>
    require('@/screens/offers/referencePromotion/ReferencePromotionScreen').ReferencePromotionScreen,
  ReferenceSpecialSale: () =>
    require('@/screens/offers/referenceSpecialSale/ReferenceSpecialSaleScreen').ReferenceSpecialSaleScreen,
  ReferenceAppointment: () =>
    require('@/screens/offers/referenceAppointment/ReferenceAppointmentScreen').ReferenceAppointmentScreen,
  ReferenceOpportunity: () =>
    require('@/screens/offers/referenceOpportunity/ReferenceOpportunityScreen').ReferenceOpportunityScreen,
  ReferenceOther: () => require('@/screens/offers/referenceOther/ReferenceOtherScreen').ReferenceOtherScreen,
  OpportunityPreview: () =>
    require('@/screens/offers/opportunityPreview/OpportunityPreviewScreen').OpportunityPreviewScreen,
  OpportunityHistory: () =>
    require('@/screens/offers/opportunityHistory/OpportunityHistoryScreen').OpportunityHistoryScreen,
  OpportunityDetail: () =>
    require('@/screens/offers/opportunityDetail/OpportunityDetailScreen').OpportunityDetailScreen,
  Certification: {
    right: 'RESEAU_REFERENCER',
    screen: () => require('@/screens/offers/certification/CertificationScreen').CertificationScreen,
  },
  Charte: () => require('@/screens/offers/charte/CharteScreen').CharteScreen,
};
