/*
 * Fills the neighbours' shops with sample looks, categories, photos, a video, a question and two
 * quotes. dressShops changes businesses and articles that are expected to be stored already, and
 * saves the rest as records of their own. The ids come from neighbourId, so the shop and article
 * names work as keys: a name spelled differently here would no longer lead to the same record. The
 * quotes take their prices from the stored articles.
 */
import type { BusinessRow } from '@/db/rows';
import type { ServiceDatabase } from '../database';
import { neighbourId } from '../network/neighbourhood';
import { changeRecord, findRecord, saveRecord } from '../records';
import { stillLife } from './stillLife';

const DAY = 86_400_000;
/**
 * Shared by Monday to Friday of one shop; its Saturday has shorter hours and its Sunday no entry
 * at all.
 */
const WEEKDAYS = { open: true, start: '07:30', end: '18:30' };

/** How the neighbours have dressed their shops: every look, and hours of each kind. */
const SHOPS: Record<string, Partial<BusinessRow>> = {
  'Grossiste Akossombo': {
    visage: 'aube',
    boutique_description: 'Prix de gros pour les commerces du quartier, livraison par camion.',
    address: 'Boulevard du Mono, face au dépôt',
    weekly_hours: JSON.stringify({
      MON: WEEKDAYS,
      TUE: WEEKDAYS,
      WED: WEEKDAYS,
      THU: WEEKDAYS,
      FRI: WEEKDAYS,
      SAT: { open: true, start: '08:00', end: '13:00' },
    }),
    facebook_url: 'www.facebook.com/grossiste-akossombo',
    whatsapp_url: 'https://wa.me/22890555101',
  },
  'Chez Maman Riz': { boutique_description: 'Du riz de nos plaines.', open_days: null },
  'Plomberie Express': {
    visage: 'nuit',
    opening_time: null,
    closing_time: null,
    open_days: 'MON,TUE,WED,THU,FRI',
  },
};

/** What an article of a neighbour has beside its name and price. */
const GOODS: [shop: string, good: string, category: string | null, columns: object][] = [
  ['Grossiste Akossombo', 'Riz parfumé 25 kg', 'Céréales', { description: 'Riz long, récolte de l’année.' }],
  ['Grossiste Akossombo', 'Huile végétale 5 L', 'Huiles', { available_sizes: '1 L, 5 L, 20 L' }],
  ['Grossiste Akossombo', 'Eau minérale 1,5 L (pack de 6)', 'Boissons', {}],
  ['Chez Maman Riz', 'Maïs blanc 1 kg', 'Céréales', { available_colors: 'blanc, jaune' }],
  ['Dantokpa Pagnes', 'Pagne wax 6 yards', null, { available_colors: 'rouge, bleu, vert' }],
];

/**
 * The position is the number handed to stillLife: 0 for the rice, 1 for the oil, 2 for the sugar.
 * A new order would change which picture each one gets. All three are looked up in Grossiste
 * Akossombo.
 */
const PHOTOS = ['Riz parfumé 25 kg', 'Huile végétale 5 L', 'Sucre en poudre 50 kg'];

/** Goods and services as the neighbours show them online. */
export function dressShops(db: ServiceDatabase): void {
  // One moment serves every record, so created_at equals updated_at throughout and the quotes are
  // dated alike.
  const now = new Date();
  const times = { created_at: now.toISOString(), updated_at: now.toISOString() };
  for (const [name, columns] of Object.entries(SHOPS)) {
    changeRecord(db, 'BUSINESS', neighbourId(name), columns);
  }

  for (const [shop, good, category, columns] of GOODS) {
    // Stays null for a good without a category, which skips the category record and is then
    // written to the article as it is. The shop goes into the id too, so "Céréales" is a separate
    // category in each of its two shops.
    const categoryId = category && neighbourId(shop, `category ${category}`);
    if (categoryId) {
      saveRecord(db, 'ARTICLE_CATEGORY', {
        ownerId: neighbourId(shop),
        row: { id: categoryId, business_id: neighbourId(shop), name: category, status: 'ACTIVE', ...times },
      });
    }
    changeRecord(db, 'ARTICLE', neighbourId(shop, good), { ...columns, category_id: categoryId });
  }
  for (const [index, good] of PHOTOS.entries()) {
    const articleId = neighbourId('Grossiste Akossombo', good);
    changeRecord(db, 'ARTICLE', articleId, { photo_uri: stillLife(index) });
  }

  // The business is named once and used twice, as a column and as the owner of the record. The id
  // given below is the one that the track-open path looks up before it counts.
  const video = {
    article_id: neighbourId('Grossiste Akossombo', 'Riz parfumé 25 kg'),
    business_id: neighbourId('Grossiste Akossombo'),
    url: 'https://example.org/',
    content_type: 'VIDEO',
    provider: 'OTHER',
    status: 'ACTIVE',
  };
  saveRecord(db, 'ARTICLE_EXTERNAL_CONTENT', {
    ownerId: video.business_id,
    row: { id: neighbourId('Grossiste Akossombo', 'video'), ...video, ...times },
  });
  const question = {
    id: neighbourId('Plomberie Express', 'question'),
    article_id: neighbourId('Plomberie Express', "Pose d'un robinet"),
    business_id: neighbourId('Plomberie Express'),
    label: 'Étage',
    display_order: 0,
    status: 'ACTIVE',
  };
  saveRecord(db, 'ARTICLE_CUSTOM_FIELD', { ownerId: question.business_id, row: { ...question, ...times } });
  // cancellationRules reads the 50 and the 60 from these columns in place of its defaults of 100
  // percent and 30 minutes.
  changeRecord(db, 'ARTICLE', neighbourId('Plomberie Express', "Pose d'un robinet"), {
    reservation_price: 2000,
    cancellation_refund_percentage: 50,
    service_duration_minutes: 60,
    requires_gps: 1,
  });
  addQuote(db, "Réparation d'une fuite", 'PUBLISHED', now);
  addQuote(db, "Pose d'un robinet", 'LINKED', now);
}

/** The plumber's quote for a service: one that everybody may read, one that is sent on request. */
function addQuote(db: ServiceDatabase, service: string, visibility: 'PUBLISHED' | 'LINKED', now: Date): void {
  const business_id = neighbourId('Plomberie Express');
  // The article must be stored before this runs, since its price, id and creator are all read from
  // the row; without it the call throws before any quote is saved.
  const article = findRecord(db, 'ARTICLE', neighbourId('Plomberie Express', service))!.row;
  const id = neighbourId('Plomberie Express', `quote ${service}`);
  const times = { created_at: now.toISOString(), updated_at: now.toISOString() };
  // Two units without discount, to match the quantity of the single line below: a price of 5000
  // gives 10000 as line total, subtotal and total. A different quantity has to be changed in both
  // places.
  const total = article.selling_price * 2;
  // The number ends in 1 for the published quote and 2 for the linked one, so another quote with
  // the same visibility would repeat it. Validity runs for 30 days of 24 hours from the moment
  // passed in.
  saveRecord(db, 'QUOTE', {
    ownerId: business_id,
    row: {
      id,
      business_id,
      quote_number: `D-2026-PLOM-00000${visibility === 'PUBLISHED' ? 1 : 2}`,
      customer_name: 'Koffi Adjovi',
      quote_date: now.toISOString(),
      valid_until: new Date(now.getTime() + 30 * DAY).toISOString(),
      status: 'SENT',
      lifecycle_status: 'OPEN',
      subtotal: total,
      discount_total: 0,
      total_amount: total,
      comment: 'Déplacement compris dans Lomé.',
      terms: 'Paiement à la fin des travaux.',
      linked_article_id: article.id,
      visibility,
      created_by_user_id: article.created_by_user_id,
      ...times,
    },
  });
  // Tied to its quote by quote_id. The line carries its own name and unit price beside the
  // article's id, so it can be read without the article.
  saveRecord(db, 'QUOTE_ITEM', {
    ownerId: business_id,
    row: {
      id: neighbourId('Plomberie Express', `line ${service}`),
      quote_id: id,
      article_id: article.id,
      article_name: service,
      article_type: 'SERVICE',
      quantity: 2,
      unit_price: article.selling_price,
      discount: 0,
      line_total: total,
      is_cancelled: 0,
      ...times,
    },
  });
}
