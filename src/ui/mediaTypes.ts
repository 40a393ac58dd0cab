import { EXTERNAL_CONTENT_TYPES, type ExternalContentType } from '@/services/catalogue/articleLinks';
import { icons } from './icons';

interface MediaLook {
  icon: string;
  bg: string;
  tx: string;
}

const MEDIA_LOOKS: Record<ExternalContentType, MediaLook> = {
  VIDEO: { icon: 'M8 5.5v13l11-6.5z', bg: '#FBD3CB', tx: '#B3361F' },
  PHOTO: { icon: icons.picture, bg: '#CBDBFF', tx: '#3A5BB5' },
  GALLERY: { icon: 'M8 4h12v12H8z|M16 16v4H4V8h4', bg: '#E3EBFF', tx: '#3A5BB5' },
  POST: { icon: icons.document, bg: '#FFE9A8', tx: '#8A5A0B' },
  DEMO: { icon: 'M3.5 5h17v11h-17z|M12 16v4|M8 20h8', bg: '#BFEBD7', tx: '#0F6E56' },
  PRESENTATION: {
    icon: 'M4 4.5h16v11H4z|M8 12.5v-2|M12 12.5v-5|M16 12.5v-3|M9 20l3-4.5 3 4.5',
    bg: '#D9D4F0',
    tx: '#6B5FA8',
  },
  SOCIAL: {
    icon: 'M12 20S4 15 4 9.3A4.3 4.3 0 0 1 12 7a4.3 4.3 0 0 1 8 2.3C20 15 12 20 12 20z',
    bg: '#FFD6E8',
    tx: '#C2447A',
  },
};

const isKnown = (type: string): type is ExternalContentType =>
  (EXTERNAL_CONTENT_TYPES as readonly string[]).includes(type);

/** How a link of this kind is drawn; kinds from a newer server look like a post and show their own name. */
export const mediaLook = (type: string): MediaLook => MEDIA_LOOKS[isKnown(type) ? type : 'POST'];

export const mediaTextKey = (type: string) =>
  isKnown(type) ? (`article.externalContentType.${type}` as const) : null;
