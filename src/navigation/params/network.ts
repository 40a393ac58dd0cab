import type { NavigatorScreenParams } from '@react-navigation/native';
import type { NewComplaint } from '@/api/complaints';
import type { ReviewInvitation } from '@/api/conversations';

/** Who opens a screen, and for which business. */
interface Person {
  businessId: string;
  userId: string;
}

/** A conversation, and who reads it. */
interface ConversationParams {
  interactionId: string;
  /** The open business; null for somebody who has none. */
  businessId: string | null;
  userId: string;
}

/** A message to post into a conversation that the user picks. */
export interface ShareToConversationParams {
  content: string;
  /** A file on this phone, and the name under which it is sent. */
  attachmentUri?: string;
  attachmentFileName?: string;
  /** Which state of its record the file shows, where that can change: the next one is another message. */
  attachmentState?: string;
  reviewData?: ReviewInvitation;
}

/** The tabs of `ReseauTabs`. */
export type ReseauTabParams = {
  Rechercher: undefined;
  Decouverte: undefined;
  Messagerie: undefined;
};

export type NetworkParams = {
  ReseauAccueil: { userId: string };
  ReseauTabs: NavigatorScreenParams<ReseauTabParams> | undefined;
  DecouverteCarte: undefined;
  ContactsSorimo: { userId: string };
  ProfilPublic: Person & { identityId: string };
  MesCapacites: Person;
  CapaciteDetail: Person & { capacityId: string };
  MesOpportunites: Person;
  OpportuniteDetail: Person & { opportunityId: string };
  ProcessusDetail: { processId: string; businessId: string | null; userId: string };
  InteractionDetail: ConversationParams & {
    /** The user's identity that speaks, where a list or a first message says so. */
    myIdentityId?: string;
    /** The order whose message is to come into view. */
    sourceOrderId?: string;
    targetMessageId?: string;
  };
  ShareToConversation: ShareToConversationParams;
  ContactProfile: ConversationParams & {
    /** The other side, when it is the user's too: the service then can't tell which of the two is meant. */
    ownIdentityId?: string;
  };
  OrderStatus: { orderId: string };
  /** `myIdentityId`: who speaks in the conversation. */
  ShareLocation: { interactionId: string; myIdentityId: string };
  /** The place of an order's delivery, or any other one. */
  Livraison: { orderId?: string; latitude?: number; longitude?: number };
  Complaint: Pick<NewComplaint, 'businessId' | 'sourceType' | 'sourceEntityId' | 'plaintiffIdentityId'>;
  MyComplaints: {
    identityId: string;
    /** From the list of all conversations: the user's other ones. */
    otherIdentityIds?: string[];
  };
};
