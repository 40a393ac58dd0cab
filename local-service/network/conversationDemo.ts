/*
 * Fills the database with demo conversations around one shop and its owner, including orders,
 * payments, deliveries, a complaint and a booking. Three helpers carry most of it: ago runs work
 * as of a past moment, say posts a message that way, and order places an order and reads it back.
 * The steps build on each other, so their sequence counts: a conversation comes before its
 * messages, and an order before its payment, sale, delivery and complaint. The neighbours must
 * already have their articles, since orders pick them by position.
 */
import { BOUTIQUE_BASE_URL } from '@/api/config';
import type { MessageCardData } from '@/api/conversations';
import type { ServiceDatabase } from '../database';
import { atMoment } from '../demo/otherTime';
import { smallPdf } from '../demo/smallPdf';
import type { DemoShop } from '../family';
import { listRecords } from '../records';
import { recordOnlineSale } from '../shop/onlineSale';
import { takeDeliveryStep, takeServiceStep } from '../shop/orderSteps';
import { changeOrder, findOrder, type Order, placeOrder } from '../shop/orders';
import { addRecommendation } from '../shop/recommendations';
import { holdDeposit } from '../shop/settlement';
import { accounts, giveMoney } from '../wallet/ledger';
import { listShownArticles } from './businesses';
import { fileComplaint } from './complaints';
import { type Conversation, findOrStartConversation } from './conversations';
import { markRead, type Posted, postMessage } from './messages';
import { neighbourId } from './neighbourhood';

const MINUTE_MS = 60_000;
/**
 * In minutes, as ago expects: 1440. A larger number is further back, so 3 * DAY - 4 comes four
 * minutes after 3 * DAY.
 */
const DAY = 24 * 60;

/**
 * What the demo shop and its owner talk about: she buys rice as a person, her shop buys from a wholesaler and sells to a
 * restaurant, and somebody asks for contact.
 */
export function addConversationDemo(db: ServiceDatabase, { businessId, userId }: DemoShop): void {
  // Read once and shared, so that the gaps between the moments stay exact however long the work
  // takes.
  const now = Date.now();
  /** So many minutes ago. */
  const ago = <Result>(minutes: number, work: () => Result): Result =>
    atMoment(new Date(now - minutes * MINUTE_MS), work);
  // When the shop is the sender, its owner is named as the one who writes for it; for other
  // senders the writer stays undefined.
  const say = (
    minutes: number,
    conversation: Conversation,
    senderId: string,
    posted: Omit<Posted, 'senderId'>,
  ) =>
    ago(minutes, () =>
      postMessage(db, conversation, {
        ...posted,
        senderId,
        writerId: senderId === businessId ? userId : undefined,
      }),
    );
  // The numbers in wanted go by position among the articles that the seller shows: [5, 2] is five
  // of the first and two of the second. The seller must show at least as many articles as there
  // are numbers, or the lookup fails.
  const order = (
    minutes: number,
    conversation: Conversation,
    buyer: string,
    seller: string,
    wanted: number[],
    wishes: string[] = [],
  ) =>
    ago(minutes, (): Order => {
      const articles = listShownArticles(db, seller);
      const orderLines = wanted.map((quantity, index) => ({
        articleId: articles[index]!.id,
        quantity,
        unitPrice: articles[index]!.selling_price,
      }));
      const goods = wanted.map((quantity, index) => `${quantity} × ${articles[index]!.name}`);
      // The goods come one to a line, then an empty line, then the wishes one to a line.
      const content = [goods, wishes].map((part) => part.join('\n')).join('\n\n');
      // The id that comes back is that of the message, so the order itself has to be found through
      // message_id.
      const { id } = placeOrder(db, conversation, { senderId: buyer, content, orderLines });
      return findOrder(db, 'message_id', id)!;
    });

  // Every card, a document, a place, an invitation to a review and a recommended cart.
  const rice = neighbourId('Chez Maman Riz');
  const shopping = ago(3 * DAY, () => findOrStartConversation(db, { from: userId, to: rice }));
  say(3 * DAY, shopping, userId, { content: 'Bonjour, avez-vous encore du riz étuvé ?' });
  say(3 * DAY - 4, shopping, rice, { content: 'Bonjour Awa ! Oui, arrivé ce matin. Voici nos prix :' });
  say(3 * DAY - 5, shopping, rice, {
    content: 'Nos prix de la semaine',
    attachment: smallPdf(['Chez Maman Riz', 'Riz local étuvé 1 kg : 650 F', 'Maïs blanc 1 kg : 300 F']),
    attachmentName: 'Prix de la semaine.pdf',
  });
  const bought = order(2 * DAY, shopping, userId, rice, [5, 2]);
  // An order keeps its lines as JSON text, while the cards take them as a list.
  const lines = JSON.parse(bought.lines);
  say(2 * DAY - 1, shopping, rice, {
    content: `Le paiement de la commande N° ${bought.number} n'a pas abouti.`,
    card: { kind: 'PAYMENT_FAILED', lines, orderNumber: bought.number },
  });
  // Five minutes after the failed payment a second try succeeds. The order is marked as paid
  // before its sale is recorded, and the sale's id is handed out of ago because the review below
  // refers to it.
  const saleId = ago(2 * DAY - 6, () => {
    changeOrder(db, bought, { payment_status: 'PAYEE' }, 'PAIEMENT_CONFIRME');
    return recordOnlineSale(db, bought);
  });
  const receipt: MessageCardData = {
    kind: 'RECEIPT',
    lines,
    total: bought.total_amount,
    saleNumber: 'V-2026-0C1D-000031',
    receiptNumber: 'R-2026-0C1D-000044',
  };
  say(2 * DAY - 6, shopping, rice, { content: 'Reçu de votre commande', card: receipt });
  say(2 * DAY - 10, shopping, rice, {
    content: '📍 Position partagée',
    location: { latitude: 6.1883, longitude: 1.1729, label: 'Ma position actuelle' },
  });
  ago(2 * DAY - 30, () => takeDeliveryStep(db, bought, 'EN_COURS'));
  // The order was read when it was placed and doesn't show the step just taken, so the copy states
  // EN_COURS before the move to LIVREE.
  ago(2 * DAY - 55, () => takeDeliveryStep(db, { ...bought, delivery_status: 'EN_COURS' }, 'LIVREE'));
  // Five minutes after the delivery. The first two articles are the ones that were bought above.
  say(2 * DAY - 60, shopping, rice, {
    content: 'Merci ! Votre avis nous aide.',
    review: {
      businessName: 'Chez Maman Riz',
      boutiqueSlug: 'maman-riz',
      saleId,
      employeeName: 'Afi',
      lines: listShownArticles(db, rice)
        .slice(0, 2)
        .map(({ id, name }) => ({ articleId: id, articleName: name })),
    },
  });
  // Filed directly, without the checks of the complaints path. One plaintiff is below the three
  // that make a business watched.
  ago(2 * DAY - 70, () =>
    fileComplaint(db, bought, {
      plaintiffIdentityId: userId,
      reasonCategory: 'PROBLEME_LIVRAISON',
      reasonDetail: 'Un sac était ouvert.',
    }),
  );
  markRead(db, shopping, userId);
  markRead(db, shopping, rice);
  // Skips the first article and takes the next two, so this seller must show at least three.
  const [, maize, beans] = listShownArticles(db, rice);
  const items = [maize!, beans!].map(({ id }) => ({ articleId: id, quantity: 3 }));
  // The token has to be the same as the one after rec= in the message below, or the link leads to
  // no stored cart.
  addRecommendation(db, { token: 'DemoPanier1', businessId: rice, items });
  say(35, shopping, rice, {
    content: `Pour la semaine prochaine : ${BOUTIQUE_BASE_URL}/boutique/maman-riz?rec=DemoPanier1`,
  });

  const wholesaler = neighbourId('Grossiste Akossombo');
  // Here the shop is the buyer, so say names its owner as the writer whenever the shop speaks.
  const buying = ago(9 * DAY, () => findOrStartConversation(db, { from: businessId, to: wholesaler }));
  say(9 * DAY, buying, wholesaler, { content: 'Bienvenue ! Livraison le jour même avant 10 h.' });
  const supply = order(DAY, buying, businessId, wholesaler, [4, 6]);
  // The delivery goes no further than EN_COURS, which leaves the demo with an order still on its
  // way.
  ago(DAY - 20, () => takeDeliveryStep(db, supply, 'EN_COURS'));

  const restaurant = neighbourId('Maquis La Terrasse');
  const selling = ago(20 * DAY, () => findOrStartConversation(db, { from: restaurant, to: businessId }));
  say(20 * DAY, selling, restaurant, { content: 'Bonjour, livrez-vous au maquis ?' });
  say(20 * DAY - 3, selling, businessId, { content: 'Oui, tous les jours sauf le dimanche.' });
  markRead(db, selling, businessId);
  markRead(db, selling, restaurant);
  // Ten, two and six of the first three articles that the demo shop itself shows; with fewer than
  // three shown, this throws.
  const sold = order(
    50,
    selling,
    restaurant,
    businessId,
    [10, 2, 6],
    [
      'Numéro pour la livraison : +22890778899',
      'Date de livraison souhaitée : demain',
      'Commentaire (recommandé) : derrière le marché, porte bleue',
    ],
  );
  // The order helper has no parameter for a delivery position, so it is added afterwards.
  changeOrder(db, sold, { delivery_latitude: 6.2126, delivery_longitude: 1.1567 });

  addReservation(db, { businessId, now });

  const sewing = neighbourId('Atelier Couture Grâce');
  // The request is left unaccepted, so the owner has one to answer.
  const request = ago(15, () =>
    findOrStartConversation(db, { from: sewing, to: userId, needsAcceptance: true }),
  );
  say(15, request, sewing, { content: 'Bonjour, je couds des sacs pour les boutiques. On en parle ?' });
}

/** A customer has booked a delivery round with a deposit. */
function addReservation(db: ServiceDatabase, { businessId, now }: { businessId: string; now: number }): void {
  // Looks through all the articles of the shop, not just those shown to others, and takes the last
  // service.
  const service = listRecords(db, 'ARTICLE', businessId).findLast(
    (article) => article.article_type === 'SERVICE',
  );
  const customer = neighbourId('Plomberie Express');
  // A shop without a service gets no booking; nothing has been written by then.
  if (!service) return;
  // Three days ahead, cut down to the ten characters of the date, which is the day in UTC.
  const date = new Date(now + 3 * DAY * MINUTE_MS).toISOString().slice(0, 10);
  // Outside ago, so the booking is placed at the present moment.
  const conversation = findOrStartConversation(db, { from: customer, to: businessId });
  const quantity = 4;
  const total = service.selling_price * quantity;
  // A quarter of the total. At a price of 2000, four make 8000, the deposit is 2000 and 6000
  // remain; with four units the deposit always equals the price of one.
  const deposit = total / 4;
  const economics = { deposit, total_price: total, remaining: total - deposit };
  const contract = {
    terms: {
      economics,
      services: [{ quantity, name: service.name }],
      appointment: { date, time: '10:00', duration_minutes: 90 },
      parties: { client: { name: 'Plomberie Express' }, business: { name: 'Boutique Awa' } },
    },
    refundPercentage: 50,
    delayHours: 24,
    acceptedAt: new Date(now).toISOString(),
    reference: 'CR-2026-0007',
  };
  // The order starts out with its deposit marked as paid; the matching money moves below.
  const { id } = placeOrder(db, conversation, {
    senderId: customer,
    content: `Réservation : ${quantity} × ${service.name}`,
    orderLines: [{ articleId: service.id, quantity, unitPrice: service.selling_price }],
    details: {
      reservation_price: deposit,
      payment_status: 'RESERVATION_PAYEE',
      contract: JSON.stringify(contract),
      delivery_latitude: 6.1998,
      delivery_longitude: 1.1459,
    },
  });
  const order = findOrder(db, 'message_id', id)!;
  // Gives the customer exactly the deposit first, so that the money is there when holdDeposit sets
  // it aside. The shop accepts only after that.
  giveMoney(db, accounts.business(customer), deposit);
  holdDeposit(db, order);
  takeServiceStep(db, order, 'ACCEPTEE');
}
