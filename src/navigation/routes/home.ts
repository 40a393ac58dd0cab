/*
 * Maps the tabs, the advice centre and the activity log to their loaders; only the advice centre
 * names a right.
 */
import type { HomeParams } from '../params/home';
import type { Routes } from './route';

export const homeRoutes: Routes<HomeParams> = {
  MainTabs: () => require('../MainTabs').MainTabs,
  AdviceCenter: {
    right: 'CONSEIL_GERER',
    screen: () => require('@/screens/home/advice/AdviceCenterScreen').AdviceCenterScreen,
  },
  ActivityLog: () => require('@/screens/home/activityLog/ActivityLogScreen').ActivityLogScreen,
};
