import type { NetworkParams } from '../params/network';
import type { Routes } from './route';

export const networkRoutes: Routes<NetworkParams> = {
  ReseauAccueil: { fr: 'Réseau', en: 'Network' },
  ReseauTabs: { fr: 'Réseau', en: 'Network' },
  DecouverteCarte: { fr: 'Découverte', en: 'Discovery' },
  ContactsSorimo: { fr: 'Contacts SORIMO', en: 'SORIMO contacts' },
  ProfilPublic: { fr: 'Profil public', en: 'Public profile' },
  MesCapacites: { fr: 'Mes capacités', en: 'My capacities' },
  CapaciteDetail: { fr: 'Capacité', en: 'Capacity' },
  MesOpportunites: { fr: 'Mes opportunités', en: 'My opportunities' },
  OpportuniteDetail: { fr: 'Opportunité', en: 'Opportunity' },
  ProcessusDetail: { fr: 'Processus', en: 'Process' },
  InteractionDetail: () =>
    require('@/screens/network/interactionDetail/InteractionDetailScreen').InteractionDetailScreen,
  ShareToConversation: () =>
    require('@/screens/network/shareToConversation/ShareToConversationScreen').ShareToConversationScreen,
  ContactProfile: () => require('@/screens/network/contactProfile/ContactProfileScreen').ContactProfileScreen,
  OrderStatus: () => require('@/screens/network/orderStatus/OrderStatusScreen').OrderStatusScreen,
  ShareLocation: () => require('@/screens/network/shareLocation/ShareLocationScreen').ShareLocationScreen,
  Livraison: () => require('@/screens/network/livraison/LivraisonScreen').LivraisonScreen,
  Complaint: () => require('@/screens/network/complaint/ComplaintScreen').ComplaintScreen,
  MyComplaints: () => require('@/screens/network/myComplaints/ComplaintsListScreen').ComplaintsListScreen,
};
