import { savePushToken } from '@/api/team';
import { requestPushToken } from '@/platform/notifications';

/** Lets the server reach this phone. Each filled session starts it, waits for nothing and ignores its failure. */
export async function registerForPushNotifications(): Promise<void> {
  const token = await requestPushToken();
  if (token) await savePushToken(token);
}
