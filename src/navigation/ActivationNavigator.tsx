import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { ComingSoonScreen } from './ComingSoonScreen';
import { type RootParams, type RouteName, routes } from './routes';

const Stack = createNativeStackNavigator<RootParams>();

const comingSoon = () => ComingSoonScreen;

/** The root stack: each full screen of the app under its route name. */
export function ActivationNavigator() {
  return (
    <Stack.Navigator initialRouteName="Bootstrap" screenOptions={{ headerShown: false }}>
      {(Object.keys(routes) as RouteName[]).map((name) => {
        const route = routes[name];
        return (
          <Stack.Screen
            key={name}
            name={name}
            getComponent={typeof route === 'function' ? route : comingSoon}
          />
        );
      })}
    </Stack.Navigator>
  );
}
