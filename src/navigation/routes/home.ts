import type { HomeParams } from '../params/home';
import type { Routes } from './route';

export const homeRoutes: Routes<HomeParams> = {
  MainTabs: () => require('../MainTabs').MainTabs,
  AdviceCenter: { fr: 'Conseils', en: 'Advice' },
  ActivityLog: { fr: "Journal d'activité", en: 'Activity log' },
};
