import { QR_IMAGE_URL } from '@/api/config';
import { readOwnFile } from '@/platform/files';
import { initialOf } from '../initial';
import { escapeHtml, isEmbeddedPicture } from './html';
import { qrSvg } from './qrCode';

// What printed documents have in common.

/** Draws a part only when there is something to say in it; the drawing gets the escaped text. */
export const when = (text: string | null | undefined, draw: (escaped: string) => string): string =>
  text ? draw(escapeHtml(text)) : '';

/** The logo, or the first letter of the name in its place. */
export const logoOrLetter = (logo: string | null, name: string): string =>
  logo
    ? `<img class="logo" src="${escapeHtml(logo)}" alt="">`
    : `<span class="logo">${escapeHtml(initialOf(name))}</span>`;

/** A document passes through many hands: its last two digits are enough for the customer to know the number. */
export function maskToLastTwo(phone: string): string {
  const digits = phone.replace(/\D/g, '');
  return digits.length < 2 ? '••' : `•• •• •• ${digits.slice(-2)}`;
}

/** A QR code, drawn on the phone or else by the outside service of the build's settings. */
export const qrImage = (url: string, size: number): string => qrSvg(url, size) ?? outsideQrImage(url, size);

function outsideQrImage(url: string, size: number): string {
  if (!QR_IMAGE_URL) return '';
  const address = `${QR_IMAGE_URL}?size=90x90&data=${encodeURIComponent(url)}`;
  return `<img width="${size}" height="${size}" src="${escapeHtml(address)}" alt="">`;
}

/** Nothing is fetched but an outside QR code, and nothing runs. */
export const contentPolicy = (): string =>
  `<meta http-equiv="Content-Security-Policy" content="default-src 'none'; style-src 'unsafe-inline'; img-src data: ${escapeHtml(QR_IMAGE_URL)}">`;

export interface Logo {
  logoUri?: string | null;
  /** The user's own business: its logo may be a file of this phone. */
  isOwnBusiness?: boolean;
}

/** The logo as a picture that may stand in a page; without one the document shows the business's first letter. */
export async function getLogo({ logoUri, isOwnBusiness }: Logo): Promise<string | null> {
  if (!logoUri) return null;
  if (logoUri.startsWith('data:')) return isEmbeddedPicture(logoUri) ? logoUri : null;
  // An address from another business could name any file of this phone.
  const content = isOwnBusiness ? await readOwnFile(logoUri).catch(() => null) : null;
  return content && `data:image/jpeg;base64,${content}`;
}
