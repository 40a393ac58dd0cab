import type { AnyParams } from './any';

export type OffersParams = {
  OpportunityTypeSelect: AnyParams;
  ReferenceEvent: AnyParams;
  ReferencePromotion: AnyParams;
  ReferenceSpecialSale: AnyParams;
  ReferenceAppointment: AnyParams;
  ReferenceOpportunity: AnyParams;
  ReferenceOther: AnyParams;
  OpportunityPreview: AnyParams;
  OpportunityHistory: AnyParams;
  OpportunityDetail: AnyParams;
  Certification: AnyParams;
  /** One family of products, or without it the overview. */
  Charte: { familyId?: string } | undefined;
};
