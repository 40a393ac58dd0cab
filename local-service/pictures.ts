import { createHash } from 'node:crypto';
import type { ServiceDatabase } from './database';
import type { Family } from './family';
import { findRecord, type RecordRow } from './records';
import { refuse } from './refusals';

// Phones send pictures inside their records. In lists they would weigh a megabyte each: there stands an address, and
// only the pictures in view are asked for.

const COLUMNS = {
  ARTICLE: 'photo_uri',
  BUSINESS: 'logo_uri',
  OPPORTUNITY: 'image_uri',
  OPPORTUNITY_ITEM: 'image_uri',
  USER: 'photo_uri',
} as const;
type Pictured = keyof typeof COLUMNS;

const PICTURE = /^data:(image\/(?:png|jpeg|webp|gif));base64,/;

/** Where the picture of a record is found, or null without one. The address changes with the picture. */
export const pictureAddress = (origin: string, type: Pictured, row: RecordRow): string | null =>
  addressOf(origin, type, row.id, row[COLUMNS[type]]);

/** The same where only the picture is at hand. */
export function addressOf(origin: string, type: Pictured, id: string, picture: unknown): string | null {
  if (typeof picture !== 'string' || !PICTURE.test(picture)) return null;
  return `${origin}/pictures/${type}/${id}/${versionOf(picture)}`;
}

const versionOf = (picture: string): string =>
  createHash('sha256').update(picture).digest('hex').slice(0, 16);

export const pictures: Family = {
  addPaths({ anyone }, db) {
    anyone.get('/pictures/:type/:id/:version', ({ param }) => {
      const picture = findPicture(db, param('type'), param('id'));
      const [head, format] = picture?.match(PICTURE) ?? [];
      if (!picture || !head || !format || versionOf(picture) !== param('version')) {
        throw refuse(404, 'Image introuvable.');
      }
      return new Response(Buffer.from(picture.slice(head.length), 'base64'), {
        headers: {
          'Content-Type': format,
          'Cache-Control': 'public, max-age=31536000, immutable',
          'X-Content-Type-Options': 'nosniff',
        },
      });
    });
  },
};

function findPicture(db: ServiceDatabase, type: string, id: string): string | null {
  if (!Object.hasOwn(COLUMNS, type)) return null;
  const row: RecordRow | undefined = findRecord(db, type as Pictured, id)?.row;
  const picture = row?.[COLUMNS[type as Pictured]];
  return typeof picture === 'string' ? picture : null;
}
