import { Linking } from 'react-native';

/** Each link that opens the app, the one that started it included. Gives what ends the listening. */
export function onLink(listener: (address: string) => void): () => void {
  let isOver = false;
  Linking.getInitialURL().then(
    (address) => address && !isOver && listener(address),
    () => {},
  );
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url));
  return () => {
    isOver = true;
    subscription.remove();
  };
}

/** Opens a web address outside the app. */
export const openAddress = (address: string): Promise<void> => Linking.openURL(address);
