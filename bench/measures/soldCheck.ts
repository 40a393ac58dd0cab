import { findSoldOrders } from '@/services/sales/soldOrders';
import type { MakeMeasure } from '../run';

const ORDERS = 200;

/** As often as a conversation with that many orders is polled; every second one was cashed in. */
const measure: MakeMeasure = ({ bare }) => {
  const ids = Array.from({ length: ORDERS }, (_, number) => `message-${number}`);
  const sales = bare.prepare('SELECT id FROM sales ORDER BY rowid LIMIT ?').pluck().all(ORDERS) as string[];
  const sell = bare.prepare('UPDATE sales SET source_message_id = ? WHERE id = ?');
  sales.forEach((saleId, index) => {
    if (index % 2) sell.run(ids[index], saleId);
  });
  const places = ids.map(() => '?').join(', ');
  return {
    name: `Which of ${ORDERS} orders were sold`,
    app: () => findSoldOrders(ids),
    bare: () =>
      bare.prepare(`SELECT source_message_id FROM sales WHERE source_message_id IN (${places})`).all(ids),
  };
};

export default measure;
