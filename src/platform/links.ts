import { Linking } from 'react-native';

/** Each link that opens the app, the one that started it included. */
export function onLink(listener: (address: string) => void): void {
  Linking.getInitialURL().then(
    (address) => address && listener(address),
    () => {},
  );
  Linking.addEventListener('url', ({ url }) => listener(url));
}

/** Opens a web address outside the app. */
export const openAddress = (address: string): Promise<void> => Linking.openURL(address);
