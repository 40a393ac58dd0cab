import { Linking } from 'react-native';

/** Opens the phone's dialler with the number typed in; on a device without one nothing happens. */
export async function openDialler(phoneNumber: string): Promise<void> {
  await Linking.openURL(toDialAddress(phoneNumber)).catch(() => {});
}

/** Digits and a leading "+" only: a dialler also obeys codes such as `*21*…#`, and numbers come from other phones. */
export const toDialAddress = (phoneNumber: string): string =>
  `tel:${phoneNumber.trim().startsWith('+') ? '+' : ''}${phoneNumber.replace(/\D/g, '')}`;
