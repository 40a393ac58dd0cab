import { Linking } from 'react-native';

/** Opens the app's own page of the phone's settings, where a blocked permission can be given. */
export function openPhoneSettings(): void {
  Linking.openSettings().catch(() => {});
}
