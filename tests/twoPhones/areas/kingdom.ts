import { estimateCashback } from '@/screens/shop/commander/orderText';
import type { ServiceDatabase } from '../../../local-service/database';
import { findRecord } from '../../../local-service/records';
import type { Order } from '../../../local-service/shop/orders';
import type { Area, Deed } from '../area';
import type { Records } from '../serverRecords';

let programs = 0;

/** Presses the button again when no answer comes. */
const startProgram: Deed = async ({ app, businessId }) => {
  const name = `Programme ${++programs}`;
  const press = () =>
    app.askOnce({ purpose: 'program', subject: businessId, content: name, lastsMs: app.HOUR_MS }, (key) =>
      app.createCommissionProgram(businessId, name, 0.05, key),
    );
  if (!(await press()).success) await press();
};

/** Each purchase brings its cashback once, unless a customer's deposit has paid it, and each program is there once. */
function findFaults(_: Records, db: ServiceDatabase): string[] {
  const promised = db
    .prepare<[], Order>(
      `SELECT * FROM orders WHERE payment_status = 'PAYEE' AND conversation_id <> '' AND reservation_price IS NULL
         AND id NOT IN (SELECT id FROM startup_budget_spends)`,
    )
    .all()
    .map(({ business_id, total_amount }) =>
      estimateCashback(
        total_amount,
        findRecord(db, 'BUSINESS', business_id)?.row.certification_status ?? null,
      ),
    )
    .reduce((sum, cashback) => sum + cashback, 0);
  const paid = db
    .prepare<[], number>(
      `SELECT coalesce(sum(hundredths), 0) / 100.0 FROM entries JOIN movements ON number = movement
       WHERE account LIKE 'business:%' AND shown LIKE '%"CASHBACK_IN"%'
         OR account LIKE 'cashback:%' AND shown LIKE '%"title":"Cashback"%'`,
    )
    .pluck()
    .get();
  const twice = db
    .prepare<[], string>('SELECT name FROM programs GROUP BY name HAVING count(*) > 1')
    .pluck()
    .all();
  return [
    ...(paid === promised ? [] : [`the cashback is ${paid}, not ${promised}`]),
    ...twice.map((name) => `${name} was started twice`),
  ];
}

export const kingdom: Area = {
  findFaults,
  deeds: { 'start a commission program': [1, startProgram, 'TRESORERIE_GERER'] },
};
