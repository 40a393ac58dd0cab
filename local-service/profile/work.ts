import { randomUUID } from 'node:crypto';
import type {
  createSalaireJusteCalculation,
  getCvSummary,
  getEmployeeCv,
  getMyEmployers,
  getSalaireJusteHistory,
  StoredCalculation,
} from '@/api/team';
import { openBusiness } from '../access';
import { getUserRow } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import type { Paths, PersonalCall } from '../paths';
import { findRecord } from '../records';
import { refuse } from '../refusals';
import { averageOf, listReviewsOfPerson } from '../shop/reviews';
import { type EmploymentRow, listEmployments } from './team';

export function createWorkTables(db: ServiceDatabase): void {
  db.exec(`
    CREATE TABLE IF NOT EXISTS wage_calculations (
      id TEXT PRIMARY KEY,
      user_id TEXT NOT NULL,
      business_id TEXT NOT NULL,
      created_at TEXT NOT NULL,
      fair_wage REAL NOT NULL,
      calculation TEXT NOT NULL
    );
  `);
}

/** What people see of their own work, wherever they worked. */
export function addWorkPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  const nameOf = (businessId: string): string =>
    findRecord(db, 'BUSINESS', businessId)?.row.business_name ?? '';

  const openOwn = ({ userId, param }: PersonalCall): EmploymentRow[] => {
    if (param('userId') !== userId) throw refuse(403, "Ce CV est celui de quelqu'un d'autre.");
    return listEmployments(db, 'user_id', userId).reverse();
  };

  signedIn.get<typeof getMyEmployers>('/me/employers', ({ userId }) => ({
    employers: listEmployments(db, 'user_id', userId)
      .filter(({ status }) => status === 'ACTIVE')
      .map(({ business_id: id }) => ({ id, business_name: nameOf(id) })),
  }));

  signedIn.get<typeof getCvSummary>('/users/:userId/cv-summary', (call) => {
    const businessCount = new Set(openOwn(call).map(({ business_id }) => business_id)).size;
    const { reviewCount, averageRating } = averageOf(listReviewsOfPerson(db, call.userId));
    return { businessCount, reviewCount, averageRating: averageRating ?? 0 };
  });

  signedIn.get<typeof getEmployeeCv>('/users/:userId/cv', (call) => {
    const history = openOwn(call).map(({ id, business_id, membership_role, created_at, ended_at }) => ({
      id,
      business_id,
      business_name: nameOf(business_id),
      logo_uri: findRecord(db, 'BUSINESS', business_id)?.row.logo_uri ?? null,
      role: membership_role,
      started_at: created_at,
      ended_at,
    }));
    const user = getUserRow(db, call.userId, call.userId);
    return {
      firstName: user?.first_name ?? null,
      photoUri: user?.photo_uri ?? null,
      history,
      reviews: listReviewsOfPerson(db, call.userId).map(({ id, business_id, rating, comment }) => ({
        id,
        business_name: nameOf(business_id),
        rating,
        comment: comment ?? null,
      })),
      achievements: [],
    };
  });

  signedIn.post<typeof createSalaireJusteCalculation>('/salaire-juste/calculations', ({ userId, body }) => {
    const { businessId, expenseLines, hoursPerDay, hourlyValue, daysPerMonth } = body;
    openBusiness(db, userId, businessId);
    if (!Array.isArray(expenseLines)) throw refuse(400, 'Dépenses illisibles.');
    const dailyCost = expenseLines.reduce((sum, line) => sum + line.amount, hoursPerDay * hourlyValue);
    const fairWage = dailyCost * daysPerMonth;
    if (!Number.isFinite(fairWage)) throw refuse(400, 'Calcul illisible.');
    db.prepare('INSERT INTO wage_calculations VALUES (?, ?, ?, ?, ?, ?)').run(
      randomUUID(),
      userId,
      businessId,
      new Date().toISOString(),
      fairWage,
      JSON.stringify(body),
    );
  });

  signedIn.get<typeof getSalaireJusteHistory>('/salaire-juste/calculations', ({ userId }) => ({
    calculations: db
      .prepare<string[], Omit<StoredCalculation, 'business_name'> & { business_id: string }>(
        `SELECT id, business_id, created_at, fair_wage AS computed_fair_monthly_wage
         FROM wage_calculations WHERE user_id = ? ORDER BY rowid DESC`,
      )
      .all(userId)
      .map(({ business_id, ...calculation }) => ({ ...calculation, business_name: nameOf(business_id) })),
  }));
}
