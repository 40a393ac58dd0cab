import { NavigationContainer } from '@react-navigation/native';
import { StatusBar } from 'expo-status-bar';
import { SafeAreaProvider } from 'react-native-safe-area-context';
import { ActivationNavigator } from './navigation/ActivationNavigator';
import { navigationRef } from './navigation/navigationRef';
import { SessionProvider } from './services/session';

export function App() {
  return (
    <SafeAreaProvider>
      <SessionProvider>
        <NavigationContainer ref={navigationRef}>
          <StatusBar style="light" />
          <ActivationNavigator />
        </NavigationContainer>
      </SessionProvider>
    </SafeAreaProvider>
  );
}
