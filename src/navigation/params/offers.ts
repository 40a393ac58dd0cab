import type { OfferDraft } from '@/services/offers/offers';

/** The business that offers and the user who acts. */
type Publisher = { businessId: string; userId: string };

export type OffersParams = {
  OpportunityTypeSelect: Publisher;
  ReferenceEvent: Publisher;
  ReferencePromotion: Publisher;
  ReferenceSpecialSale: Publisher;
  ReferenceAppointment: Publisher;
  ReferenceOpportunity: Publisher;
  ReferenceOther: Publisher;
  OpportunityPreview: { draft: OfferDraft };
  OpportunityHistory: Publisher;
  /** Somebody else's offer. */
  OpportunityDetail: { opportunityId: string; userId: string };
  Certification: Publisher;
  /** One family of products, or without it the overview. */
  Charte: { familyId?: string } | undefined;
};
