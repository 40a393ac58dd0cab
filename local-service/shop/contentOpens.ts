/*
 * Keeps a running count of opens for each linked content, in a table that must exist before the
 * path is called.
 */
import type { ServiceDatabase } from '../database';
import type { Paths } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';

export function createContentOpensTable(db: ServiceDatabase): void {
  db.exec('CREATE TABLE IF NOT EXISTS content_opens (content_id TEXT PRIMARY KEY, count INTEGER NOT NULL)');
}

/** How often buyers have opened what an article links to, signed in or not. */
export function addContentOpenPaths({ anyone }: Paths, db: ServiceDatabase): void {
  anyone.post<object>('/external-content/:id/track-open', ({ param }) => {
    if (!findRecord(db, 'ARTICLE_EXTERNAL_CONTENT', param('id'))) throw refuse(404, 'Contenu introuvable.');
    // One statement covers both cases: the first open stores 1, the next finds the id taken and
    // makes it 2.
    db.prepare(
      'INSERT INTO content_opens VALUES (?, 1) ON CONFLICT (content_id) DO UPDATE SET count = count + 1',
    ).run(param('id'));
    return {};
  });
}
