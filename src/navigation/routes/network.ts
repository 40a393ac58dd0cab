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
  ContactProfile: { fr: 'Contact', en: 'Contact' },
  OrderStatus: { fr: 'Suivi de la commande', en: 'Order status' },
  ShareLocation: { fr: 'Partager un lieu', en: 'Share a place' },
  Livraison: { fr: 'Livraison', en: 'Delivery' },
  Complaint: { fr: 'Réclamation', en: 'Complaint' },
  MyComplaints: { fr: 'Mes réclamations', en: 'My complaints' },
};
