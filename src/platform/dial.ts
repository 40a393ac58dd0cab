import { Linking } from 'react-native';

/** On a device without a dialler nothing happens. */
export async function dial(phoneNumber: string): Promise<void> {
  await Linking.openURL(toDialAddress(phoneNumber)).catch(() => {});
}

/** Digits and a leading "+" only: a dialler also obeys codes such as `*21*…#`, and numbers come from other phones. */
export const toDialAddress = (phoneNumber: string): string =>
  `tel:${phoneNumber.trim().startsWith('+') ? '+' : ''}${phoneNumber.replace(/\D/g, '')}`;
