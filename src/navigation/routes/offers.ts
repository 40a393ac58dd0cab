import type { OffersParams } from '../params/offers';
import type { Routes } from './route';

export const offersRoutes: Routes<OffersParams> = {
  OpportunityTypeSelect: { fr: 'Publier une offre', en: 'Publish an offer' },
  ReferenceEvent: { fr: 'Événement', en: 'Event' },
  ReferencePromotion: { fr: 'Promotion', en: 'Promotion' },
  ReferenceSpecialSale: { fr: 'Vente spéciale', en: 'Special sale' },
  ReferenceAppointment: { fr: 'Rendez-vous', en: 'Appointment' },
  ReferenceOpportunity: { fr: 'Opportunité', en: 'Opportunity' },
  ReferenceOther: { fr: 'Autre offre', en: 'Other offer' },
  OpportunityPreview: { fr: "Aperçu de l'offre", en: 'Offer preview' },
  OpportunityHistory: { fr: 'Mes offres publiées', en: 'My published offers' },
  OpportunityDetail: { fr: "Détail de l'offre", en: 'Offer details' },
  Certification: { fr: 'Certification', en: 'Certification' },
  Charte: () => require('@/screens/offers/charte/CharteScreen').CharteScreen,
};
