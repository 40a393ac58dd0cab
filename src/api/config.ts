import { appVersion } from '@/platform/appVersion';

/** Where the service answers: scheme and host, without a trailing slash. A build setting. */
export const API_BASE_URL = process.env.EXPO_PUBLIC_API_URL ?? 'http://127.0.0.1:8082';

/** Compared with the latest version that the service announces. */
export const APP_VERSION = appVersion;

/** The public shop site, in the same form. A build setting; in development the app's own page plays it. */
export const BOUTIQUE_BASE_URL = process.env.EXPO_PUBLIC_SHOP_URL ?? 'http://localhost:8081';

export const APP_DOWNLOAD_URL = `${BOUTIQUE_BASE_URL}/download`;

/** Draws a QR code that the phone itself can't. A build setting; without one its place on the paper stays empty. */
export const QR_IMAGE_URL = process.env.EXPO_PUBLIC_QR_IMAGE_URL ?? '';
