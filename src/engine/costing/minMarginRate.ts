import { getPrixJusteMinMarginRate as askService } from '@/api/team';
import { getDatabase } from '@/db/connection';
import { nowISO } from '@/db/ids';

const KEY = 'prix_juste_min_margin_rate';
const DEFAULT_RATE = 0.15;

/** The part of a price that a healthy business keeps, as the phone last learnt it. */
export async function getPrixJusteMinMarginRate(): Promise<number> {
  const db = await getDatabase();
  const stored = await db.first<{ value: number }>('SELECT value FROM engine_settings_cache WHERE key = ?', [
    KEY,
  ]);
  return stored?.value ?? DEFAULT_RATE;
}

/** Asks the service for it. Without an answer the last one stays. */
export async function refreshPrixJusteMinMarginRate(): Promise<void> {
  const { success, data } = await askService();
  if (!success || typeof data?.minMarginRate !== 'number') return;
  const db = await getDatabase();
  await db.run('INSERT OR REPLACE INTO engine_settings_cache (key, value, updated_at) VALUES (?, ?, ?)', [
    KEY,
    data.minMarginRate,
    nowISO(),
  ]);
}
