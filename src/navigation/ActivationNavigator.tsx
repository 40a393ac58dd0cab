import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useAube } from '@/ui/theme';
import { colors } from '@/ui/tokens';
import type { RootParams, RouteName } from './params';
import { routes } from './routes';
import { loaderOf } from './routes/route';
import { frameScreen } from './ScreenFrame';

const Stack = createNativeStackNavigator<RootParams & { Gallery: undefined }>();

/** The pieces of the kit, to look at them; other builds don't hold its code. */
const gallery =
  __DEV__ || process.env.EXPO_PUBLIC_JOURNEYS === '1'
    ? () => require('@/screens/gallery/GalleryScreen').GalleryScreen
    : undefined;

/** The root stack: each full screen of the app under its route name. */
export function ActivationNavigator() {
  const { palette } = useAube();
  return (
    <Stack.Navigator
      initialRouteName="Bootstrap"
      screenLayout={frameScreen}
      screenOptions={{
        headerShown: false,
        contentStyle: { backgroundColor: colors.background },
        animation: palette.animations ? 'default' : 'none',
      }}
    >
      {(Object.keys(routes) as RouteName[]).map((name) => (
        <Stack.Screen key={name} name={name} getComponent={loaderOf(routes[name])} />
      ))}
      {gallery && <Stack.Screen name="Gallery" getComponent={gallery} />}
    </Stack.Navigator>
  );
}
