import type { NavigatorScreenParams } from '@react-navigation/native';
import type { AnyParams } from './any';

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
  AdviceCenter: AnyParams;
  ActivityLog: AnyParams;
};
