import { generateId, nowISO } from '@/db/ids';
import type { MakeMeasure } from '../run';

const ROWS = 40;
const INSERT = `INSERT INTO customer_notes (id, business_id, customer_id, title, content, created_by_user_id, created_at, updated_at)
  VALUES (?, ?, ?, 'Livraison', 'Avant midi', ?, ?, ?)`;

const measure: MakeMeasure = ({ db, bare, businessId, userId }) => {
  const customerId = bare.prepare('SELECT id FROM customers').pluck().get() as string;
  const values = () => {
    const now = nowISO();
    return [generateId(), businessId, customerId, userId, now, now];
  };
  return {
    name: `One transaction of ${ROWS} inserts`,
    app: () =>
      db.transaction(async (tx) => {
        for (let row = 0; row < ROWS; row++) await tx.run(INSERT, values());
      }),
    bare: () => {
      bare.exec('BEGIN');
      for (let row = 0; row < ROWS; row++) bare.prepare(INSERT).run(values());
      bare.exec('COMMIT');
    },
  };
};

export default measure;
