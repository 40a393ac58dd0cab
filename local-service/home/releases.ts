import { APP_VERSION } from '@/api/config';
import type { ServiceDatabase } from '../database';

export function createReleaseTable(db: ServiceDatabase): void {
  db.exec('CREATE TABLE IF NOT EXISTS releases (version TEXT NOT NULL)');
}

/** From now on phones hear that there is this version of the app. */
export function releaseVersion(db: ServiceDatabase, version: string): void {
  db.prepare('INSERT INTO releases VALUES (?)').run(version);
}

/** The running one, until another is released. */
export const getLatestVersion = (db: ServiceDatabase): string =>
  db.prepare<[], { version: string }>('SELECT version FROM releases ORDER BY rowid DESC').get()?.version ??
  APP_VERSION;
