/*
 * Gives the buyer's side the receipt of an order paid online and posts the printed file into the
 * conversation. Both paths go through open, which lets in only the buyer or somebody who may buy
 * for the buying business. describeReceipt puts the receipt together from the order, the seller's
 * record and the sale that recordOnlineSale left behind. The order_receipts table remembers which
 * orders have had their receipt sent, so a repeated upload posts nothing.
 */
import type { getOrderReceipt, OrderReceipt, uploadOrderReceipt } from '@/api/checkout';
import { translate } from '@/i18n/translate';
import { receiptMessage } from '@/services/shop/receiptMessage';
import { openBusiness } from '../access';
import { getUserRow } from '../accounts/accounts';
import type { ServiceDatabase } from '../database';
import { openShopSlug } from '../network/businesses';
import { findIdentity } from '../network/identities';
import { postMessage } from '../network/messages';
import type { Paths, ReplyTo } from '../paths';
import { findRecord, listRecords } from '../records';
import { refuse } from '../refusals';
import { findOnlineSale } from './onlineSale';
import { articlesOf, findOrder, type Order } from './orders';

/** The receipt of what was paid online: the buyer's phone prints it, and it goes into the conversation once. */
export function addOrderReceiptPaths({ signedIn }: Paths, db: ServiceDatabase): void {
  // Access is judged by the buyer's side alone. A buyer who is a person must be the caller;
  // otherwise buyer_id is opened as a business, with RESEAU_ACHETER as the right required.
  const open = (userId: string, orderId: string): Order => {
    const order = findOrder(db, 'id', orderId);
    if (!order) throw refuse(404, 'Commande introuvable.');
    if (order.buyer_id !== userId) openBusiness(db, userId, order.buyer_id, 'RESEAU_ACHETER');
    return order;
  };

  signedIn.get<typeof getOrderReceipt>('/orders/:id/receipt', ({ userId, param }) => {
    const order = open(userId, param('id'));
    // Every status but NON_PAYEE counts as paid here, so a booking with only its deposit paid has
    // a receipt too. An unpaid order is a normal answer, not an error.
    if (order.payment_status === 'NON_PAYEE') return { paid: false, receipt: null, receiptType: null };
    return { paid: true, receiptType: 'SALE', receipt: describeReceipt(db, order, userId) };
  });

  signedIn.post<typeof uploadOrderReceipt>('/orders/:id/upload-receipt', ({ userId, param, body }) => {
    const order = open(userId, param('id'));
    if (order.payment_status === 'NON_PAYEE') throw refuse(409, "Cette commande n'est pas payée.");
    // The order id is the primary key, so the first upload changes one row and each later one
    // changes none. That count is what keeps the message from being posted twice.
    const { changes } = db.prepare('INSERT OR IGNORE INTO order_receipts VALUES (?)').run(order.id);
    // An order outside any conversation is marked as well, but there is nowhere to post its
    // receipt.
    if (changes === 0 || !order.conversation_id) return {};
    if (typeof body.attachmentBase64 !== 'string') throw refuse(400, 'Reçu manquant.');
    // The buyer sends the file; what the seller says beside it is not theirs to write.
    const language = findRecord(db, 'USER', userId)?.row.preferred_language === 'en' ? 'en' : 'fr';
    const message = receiptMessage(describeReceipt(db, order, userId), (key, params) =>
      translate(language, key, params),
    );
    // Sent in the name of the selling business, although the request comes from the buyer's phone.
    postMessage(
      db,
      { id: order.conversation_id },
      {
        senderId: order.business_id,
        content: message.text,
        attachment: body.attachmentBase64,
        attachmentName: message.fileName,
        review: message.review,
      },
    );
    return {};
  });
}

function describeReceipt(db: ServiceDatabase, order: Order, userId: string): ReplyTo<OrderReceipt> {
  const seller = findRecord(db, 'BUSINESS', order.business_id)!.row;
  // May be null when no sale carries this order's id. The sale number and sale id are then null
  // too, and the receipt number falls back to R- followed by the order's own number.
  const sale = findOnlineSale(db, order);
  const receipt = listRecords(db, 'RECEIPT', seller.id).find((row) => row.source_entity_id === sale?.id);
  const buyer = findIdentity(db, order.buyer_id);
  // The debt is what the deposit leaves open: a total of 5000 with a reservation price of 2000
  // gives 3000. Without a reservation price it is 0, and it never drops below that. If the buyer's
  // identity has no phone number, that of the caller is used.
  return {
    orderId: order.id,
    businessName: seller.business_name,
    businessPhone: seller.phone_number ?? null,
    businessAddress: seller.address ?? null,
    businessCity: seller.city ?? null,
    logoUri: seller.logo_uri ?? null,
    receiptNumber: receipt?.receipt_number ?? `R-${order.number}`,
    saleNumber: sale?.sale_number ?? null,
    saleId: sale?.id ?? null,
    boutiqueSlug: openShopSlug(seller),
    items: articlesOf(order).map(({ articleId, name, quantity, unitPrice }) => ({
      articleId,
      articleName: name,
      quantity,
      unitPrice,
    })),
    totalAmount: order.total_amount,
    debtAmount: Math.max(0, order.total_amount - (order.reservation_price ?? order.total_amount)),
    paymentStatus: order.payment_status,
    buyerName: buyer?.name ?? null,
    buyerPhone: buyer?.phoneNumber ?? getUserRow(db, userId, userId)?.phone_number ?? null,
  };
}

/**
 * One column is enough: the presence of the row says that the receipt was sent.
 */
export function createOrderReceiptTable(db: ServiceDatabase): void {
  db.exec('CREATE TABLE IF NOT EXISTS order_receipts (order_id TEXT PRIMARY KEY)');
}
