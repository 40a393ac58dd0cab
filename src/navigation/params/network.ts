import type { AnyParams } from './any';

/** What invites the customer of a sale to review it. */
export interface ReviewInvitation {
  businessName: string;
  boutiqueSlug: string | null | undefined;
  saleId: string;
  employeeName: string | null;
  lines: { articleId: string; articleName: string }[];
}

/** A message to post into a conversation that the user picks. */
export interface ShareToConversationParams {
  content: string;
  /** A file on this phone, and the name under which it is sent. */
  attachmentUri?: string;
  attachmentFileName?: string;
  reviewData?: ReviewInvitation;
}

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
  InteractionDetail: {
    interactionId: string;
    businessId: string;
    userId: string;
    /** The order whose message is to come into view. */
    sourceOrderId?: string;
    targetMessageId?: string;
  };
  ShareToConversation: ShareToConversationParams;
  ContactProfile: AnyParams;
  OrderStatus: AnyParams;
  ShareLocation: AnyParams;
  Livraison: AnyParams;
  Complaint: AnyParams;
  MyComplaints: AnyParams;
};
