import type { AnyParams } from './any';

export type NetworkParams = {
  ReseauAccueil: AnyParams;
  ReseauTabs: AnyParams;
  DecouverteCarte: AnyParams;
  ContactsSorimo: AnyParams;
  ProfilPublic: AnyParams;
  MesCapacites: AnyParams;
  CapaciteDetail: AnyParams;
  MesOpportunites: AnyParams;
  OpportuniteDetail: AnyParams;
  ProcessusDetail: AnyParams;
  InteractionDetail: { interactionId: string; businessId: string; userId: string };
  ShareToConversation: AnyParams;
  ContactProfile: AnyParams;
  OrderStatus: AnyParams;
  ShareLocation: AnyParams;
  Livraison: AnyParams;
  Complaint: AnyParams;
  MyComplaints: AnyParams;
};
