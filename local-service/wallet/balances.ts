import type { ServiceDatabase } from '../database';

export function createBalanceTable(db: ServiceDatabase): void {
  db.exec('CREATE TABLE IF NOT EXISTS balances (owner_id TEXT PRIMARY KEY, amount REAL NOT NULL)');
}

/** What the service keeps for a business or a person. */
export const getBalance = (db: ServiceDatabase, ownerId: string): number =>
  db.prepare<[string], { amount: number }>('SELECT amount FROM balances WHERE owner_id = ?').get(ownerId)
    ?.amount ?? 0;

export function setBalance(db: ServiceDatabase, ownerId: string, amount: number): void {
  db.prepare('INSERT OR REPLACE INTO balances VALUES (?, ?)').run(ownerId, amount);
}
