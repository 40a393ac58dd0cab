import { isDevice } from 'expo-device';
import * as Notifications from 'expo-notifications';

/** What the server put into a notification for the app. */
export type NotificationData = Record<string, unknown>;
type Listener = (data: NotificationData) => void;

const dataOf = (notification: Notifications.Notification): NotificationData =>
  notification.request.content.data ?? {};

/** Notifications that arrive while the app is open are shown like the others. */
export function showNotificationsWhileOpen(): void {
  Notifications.setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: true,
      shouldSetBadge: false,
    }),
  });
}

/** Each notification that arrives while the app runs. Gives what ends the listening. */
export function onNotificationReceived(listener: Listener): () => void {
  const subscription = Notifications.addNotificationReceivedListener((event) => listener(dataOf(event)));
  return () => subscription.remove();
}

/** Each notification that the user taps while the app runs. Gives what ends the listening. */
export function onNotificationTapped(listener: Listener): () => void {
  const subscription = Notifications.addNotificationResponseReceivedListener((response) => {
    Notifications.clearLastNotificationResponse();
    listener(dataOf(response.notification));
  });
  return () => subscription.remove();
}

/**
 * The notification whose tap started the app, if one did. It is given once: Android may end the app's window and open it
 * anew while the rest goes on.
 */
export async function takeLaunchNotification(): Promise<NotificationData | null> {
  const response = Notifications.getLastNotificationResponse();
  Notifications.clearLastNotificationResponse();
  return response && dataOf(response.notification);
}

/** The address at which the server reaches this phone; null on an emulator or when the user refuses. */
export async function requestPushToken(): Promise<string | null> {
  if (!isDevice) return null;
  const held = await Notifications.getPermissionsAsync();
  const { status } = held.status === 'granted' ? held : await Notifications.requestPermissionsAsync();
  if (status !== 'granted') return null;
  await Notifications.setNotificationChannelAsync('default', {
    name: 'default',
    importance: Notifications.AndroidImportance.MAX,
    sound: 'default',
  });
  const projectId = process.env.EXPO_PUBLIC_PUSH_PROJECT_ID;
  return (await Notifications.getExpoPushTokenAsync({ projectId })).data;
}
