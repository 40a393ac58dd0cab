import {
  type RouteProp,
  useNavigation as useToolkitNavigation,
  useRoute as useToolkitRoute,
} from '@react-navigation/native';
import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import type { MainTabParams, RootParams, RouteName } from './params';

export type Navigation = NativeStackNavigationProp<RootParams>;

/** Opens, stacks, replaces and leaves the screens of the route table; also from inside a tab. */
export const useNavigation = (): Navigation => useToolkitNavigation<Navigation>();

/** What the shown screen was opened with: `const { saleId } = useParams<'SaleDetail'>()`. */
export const useParams = <Name extends RouteName>(): RootParams[Name] =>
  useToolkitRoute<RouteProp<RootParams, Name>>().params as RootParams[Name];

/** The same for a screen that is one of the main tabs. */
export const useTabParams = <Name extends keyof MainTabParams>(): MainTabParams[Name] =>
  useToolkitRoute<RouteProp<MainTabParams, Name>>().params as MainTabParams[Name];
