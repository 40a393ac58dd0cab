import type { NetworkParams } from '../params/network';
import type { Routes } from './route';

export const networkRoutes: Routes<NetworkParams> = {
  ReseauAccueil: () => require('@/screens/network/reseauAccueil/ReseauAccueilScreen').ReseauAccueilScreen,
  ReseauTabs: () => require('@/screens/network/reseauTabs/ReseauTabs').ReseauTabs,
  DecouverteCarte: () => require('@/screens/network/decouverteCarte/DecouverteScreen').DecouverteScreen,
  ContactsSorimo: () => require('@/screens/network/contactsSorimo/ContactsSorimoScreen').ContactsSorimoScreen,
  ProfilPublic: () => require('@/screens/network/profilPublic/ProfilPublicScreen').ProfilPublicScreen,
  MesCapacites: () => require('@/screens/network/mesCapacites/MesCapacitesScreen').MesCapacitesScreen,
  CapaciteDetail: () => require('@/screens/network/capaciteDetail/CapaciteDetailScreen').CapaciteDetailScreen,
  MesOpportunites: () =>
    require('@/screens/network/mesOpportunites/MesOpportunitesScreen').MesOpportunitesScreen,
  OpportuniteDetail: () =>
    require('@/screens/network/opportuniteDetail/OpportuniteDetailScreen').OpportuniteDetailScreen,
  ProcessusDetail: () =>
    require('@/screens/network/processusDetail/ProcessusDetailScreen').ProcessusDetailScreen,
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
