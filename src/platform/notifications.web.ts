import type * as phone from './notifications';

// A browser gets no notifications.
const nothing = () => {};

export const showNotificationsWhileOpen: typeof phone.showNotificationsWhileOpen = nothing;
export const onNotificationReceived: typeof phone.onNotificationReceived = () => nothing;
export const onNotificationTapped: typeof phone.onNotificationTapped = () => nothing;
export const takeLaunchNotification: typeof phone.takeLaunchNotification = async () => null;
export const requestPushToken: typeof phone.requestPushToken = async () => null;
