import type { NavigatorScreenParams } from '@react-navigation/native';

/** The parameters of each tab of `MainTabs`. */
export type MainTabParams = {
  Accueil: undefined;
  Messagerie: undefined;
  Dashboard: undefined;
  Clients: { initialFilter?: string } | undefined;
  More: undefined;
};

export type HomeParams = {
  MainTabs: NavigatorScreenParams<MainTabParams> | undefined;
  AdviceCenter: { businessId: string; userId: string };
  /** Without a business: those that the user owns, one after another. */
  ActivityLog: { businessId?: string; userId: string };
};
