import type * as phone from './notifications';

type Listener = (data: phone.NotificationData) => void;

// Notifications that a test sends by hand.
const received = new Set<Listener>();
const tapped = new Set<Listener>();
let launch: phone.NotificationData | null = null;

const listenIn =
  (listeners: Set<Listener>) =>
  (listener: Listener): (() => void) => {
    listeners.add(listener);
    return () => listeners.delete(listener);
  };

export const showNotificationsWhileOpen: typeof phone.showNotificationsWhileOpen = () => {};
export const onNotificationReceived: typeof phone.onNotificationReceived = listenIn(received);
export const onNotificationTapped: typeof phone.onNotificationTapped = listenIn(tapped);
export const takeLaunchNotification: typeof phone.takeLaunchNotification = async () => {
  const taken = launch;
  launch = null;
  return taken;
};
export const requestPushToken: typeof phone.requestPushToken = async () => 'push-token';

export function receiveNotification(data: phone.NotificationData): void {
  for (const listener of [...received]) listener(data);
}

export function tapNotification(data: phone.NotificationData): void {
  for (const listener of [...tapped]) listener(data);
}

export function launchByNotification(data: phone.NotificationData | null): void {
  launch = data;
}
