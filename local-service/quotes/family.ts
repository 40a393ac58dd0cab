import type { createCommissionProgramLink, getMyCommissionPrograms } from '@/api/commissions';
import { generateId } from '@/db/ids';
import { openBusiness } from '../access';
import type { ServiceDatabase } from '../database';
import type { Family } from '../family';
import { findShownArticle } from '../network/businesses';
import { neighbourId } from '../network/neighbourhood';
import { refuse } from '../refusals';
import { addRecommendation } from '../shop/recommendations';

interface Program {
  id: string;
  business_id: string;
  commission_rate: number;
  status: string;
}

const listPrograms = (db: ServiceDatabase, identityId: string): Program[] =>
  db
    .prepare<string[], Program>(
      'SELECT id, business_id, commission_rate, status FROM commission_programs WHERE member_id = ? ORDER BY rowid',
    )
    .all(identityId);

/** Quotes, and what suppliers pay to those who bring their goods into one. */
export const quotes: Family = {
  createTables(db) {
    db.exec(`
      CREATE TABLE IF NOT EXISTS commission_programs (
        id TEXT PRIMARY KEY,
        business_id TEXT NOT NULL,
        member_id TEXT NOT NULL,
        commission_rate REAL NOT NULL,
        status TEXT NOT NULL
      );
      CREATE TABLE IF NOT EXISTS commission_links (
        token TEXT PRIMARY KEY,
        program_id TEXT NOT NULL,
        items TEXT NOT NULL
      );
    `);
  },

  addPaths({ signedIn }, db) {
    /** Whose programs are meant: the user's own, or those of a business where they work. */
    const memberOf = (userId: string, identityId: unknown): string => {
      const member = String(identityId || userId);
      if (member !== userId) openBusiness(db, userId, member);
      return member;
    };

    signedIn.get<typeof getMyCommissionPrograms>('/me/commission-programs', ({ userId, query }) => ({
      programs: listPrograms(db, memberOf(userId, query('identityId'))),
    }));

    signedIn.post<typeof createCommissionProgramLink>(
      '/commission-programs/:id/links',
      ({ userId, param, body }) => {
        const programs = listPrograms(db, memberOf(userId, body.identityId));
        const program = programs.find(({ id, status }) => id === param('id') && status === 'ACTIVE');
        if (!program) throw refuse(404, 'Programme introuvable.');
        const items = Array.isArray(body.items) ? body.items : [];
        const isSold = (articleId: string) => findShownArticle(db, program.business_id, articleId) !== null;
        if (items.length === 0 || !items.every((item) => isSold(String(item?.articleId)))) {
          throw refuse(400, "Un article n'est pas vendu par ce commerce.");
        }
        const linkToken = generateId().replaceAll('-', '');
        db.prepare('INSERT INTO commission_links VALUES (?, ?, ?)').run(
          linkToken,
          program.id,
          JSON.stringify(items),
        );
        addRecommendation(db, {
          token: linkToken,
          businessId: program.business_id,
          items: items.map((item) => ({ articleId: item.articleId, quantity: Number(item.quantity) || 1 })),
        });
        return { linkToken };
      },
    );
  },

  addDemo(db, { businessId }) {
    const supplier = neighbourId('Grossiste Akossombo');
    db.prepare("INSERT INTO commission_programs VALUES (?, ?, ?, 0.05, 'ACTIVE')").run(
      neighbourId('Grossiste Akossombo', 'program'),
      supplier,
      businessId,
    );
  },
};
