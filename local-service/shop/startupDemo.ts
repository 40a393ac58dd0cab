/*
 * Fills the database with one complete example of a deposit that can be spent: a service, its open
 * quote with three needs, suppliers for two of them, and an accepted reservation by a customer.
 * The rows are tied together by ids that are worked out from names. The order of the last steps
 * follows the money: the customer's account is filled, the deposit moves to escrow, and the budget
 * is opened on it.
 */
import type { ServiceDatabase } from '../database';
import type { DemoShop } from '../family';
import { findOrStartConversation } from '../network/conversations';
import { neighbourId } from '../network/neighbourhood';
import { type StoredRecord, saveRecord } from '../records';
import { accounts, giveMoney } from '../wallet/ledger';
import { changeOrder, createOrder } from './orders';
import { holdDeposit } from './settlement';
import { openBudget } from './startupBudgets';

const SUPPLIER = 'Grossiste Akossombo';
/**
 * The last entry has no `availability` key at all, which is how the loop below knows that it has
 * no supplier. The sum is 14,800 + 6 × 2,100 + 8,000 = 35,400, so the deposit of 45,000 covers the
 * whole list.
 */
const RESOURCES = [
  { name: 'Lait concentré (carton)', quantity: 1, unitPrice: 14_800, availability: 'OUI' },
  { name: 'Eau minérale 1,5 L (pack de 6)', quantity: 6, unitPrice: 2_100, availability: 'INCONNU' },
  { name: 'Location de la vaisselle', quantity: 1, unitPrice: 8_000 },
] as const;

/** A service whose deposit buys what it needs, with its quote, and a customer who has paid that deposit. */
export function addStartupDemo(db: ServiceDatabase, { businessId, userId }: DemoShop): void {
  const now = new Date();
  const times = { created_at: now.toISOString(), updated_at: now.toISOString() };
  // The same words must give the same id: the quote's id is asked for again by each of its lines.
  const idOf = (thing: string) => neighbourId('Boutique Awa', `startup ${thing}`);
  const own = { business_id: businessId, created_by_user_id: userId, ...times };
  const save = (type: Parameters<typeof saveRecord>[1], row: StoredRecord['row']) =>
    saveRecord(db, type, { ownerId: businessId, row });

  const article = {
    ...own,
    id: idOf('service'),
    name: 'Buffet de fête (20 personnes)',
    article_type: 'SERVICE',
    selling_price: 90_000,
    reservation_price: 45_000,
    deposit_startup_enabled: 1,
    service_duration_minutes: 240,
    boutique_visible: 1,
    status: 'ACTIVE',
  };
  save('ARTICLE', article);

  const total = RESOURCES.reduce((sum, { quantity, unitPrice }) => sum + quantity * unitPrice, 0);
  // `linked_article_id` and the lifecycle OPEN are what the budget listing searches by; without
  // either, the budget would show no items.
  save('QUOTE', {
    ...own,
    id: idOf('quote'),
    quote_number: 'D-2026-AWA1-000090',
    customer_name: 'Maquis La Terrasse',
    quote_date: times.created_at,
    status: 'SENT',
    lifecycle_status: 'OPEN',
    visibility: 'PRIVATE',
    linked_article_id: article.id,
    subtotal: total,
    discount_total: 0,
    total_amount: total,
  });
  for (const { name, quantity, unitPrice, ...resource } of RESOURCES) {
    const lineId = idOf(`line ${name}`);
    // The line carries no `business_id`; it belongs to the shop through the owner that `save`
    // passes on.
    save('QUOTE_ITEM', {
      id: lineId,
      quote_id: idOf('quote'),
      article_id: null,
      article_name: name,
      article_type: 'RESOURCE',
      quantity,
      unit_price: unitPrice,
      discount: 0,
      line_total: quantity * unitPrice,
      is_cancelled: 0,
      ...times,
    });
    // The line is saved already, so the tableware shows up as a need without suppliers.
    if (!('availability' in resource)) continue;
    save('ARTICLE_SUPPLIER_LINK', {
      ...own,
      id: idOf(`link ${name}`),
      article_id: null,
      quote_item_id: lineId,
      status: 'ACTIVE',
      availability: resource.availability,
      supplier_business_id: neighbourId(SUPPLIER),
      supplier_article_id: neighbourId(SUPPLIER, name),
      supplier_article_label: name,
    });
  }

  const customer = neighbourId('Maquis La Terrasse');
  // `reservation_price` is set on the order because `holdDeposit` and `openBudget` both read it
  // there. The payment status is given here too, as holding the deposit only moves money.
  const order = createOrder(db, {
    buyerId: customer,
    sellerId: businessId,
    conversation: findOrStartConversation(db, { from: customer, to: businessId }),
    lines: [{ articleId: article.id, quantity: 1 }],
    details: { reservation_price: article.reservation_price, payment_status: 'RESERVATION_PAYEE' },
  });
  // The customer is a business, so the deposit is drawn from its business account. It gets 45,000
  // here and gives 45,000 to the escrow in the next step.
  giveMoney(db, accounts.business(customer), article.reservation_price);
  holdDeposit(db, order);
  // Holding the money isn't enough: a purchase is limited by the escrow and by the budget, so both
  // have to be in place.
  openBudget(db, order);
  // An accepted reservation is among those whose budget is listed.
  changeOrder(db, order, { request_status: 'ACCEPTEE' });
}
