/*
 * Fills the database with sample offers of neighbouring businesses. Each entry of a constant table
 * becomes one OPPORTUNITY record, and each of its goods an OPPORTUNITY_ITEM record that points
 * back to it. Ids are derived from the names in the table, so the businesses and the named
 * articles must be stored first: the owner and the catalogue price are read from their records.
 */
import type { ServiceDatabase } from '../database';
import { neighbourId } from '../network/neighbourhood';
import { findRecord, type RecordRow, type RowOf, saveRecord } from '../records';

const DAY = 86_400_000;

interface NeighbourOffer {
  from: string;
  type: RowOf<'OPPORTUNITY'>['type'];
  title: string;
  description?: string;
  /** Days from today. */
  days?: [first: number, last: number];
  hours?: [start: string, end: string];
  /**
   * Goes to the offer itself, while the prices in goods go to its items.
   */
  price?: number;
  /** Some of the neighbour's goods, each at its price in the offer. */
  goods?: [name: string, price: number][];
}

/** One of each kind, and one of a business that isn't verified: nobody sees it. */
const OFFERS: NeighbourOffer[] = [
  {
    from: 'Grossiste Akossombo',
    type: 'PROMOTION',
    title: 'Riz et huile à petit prix',
    days: [0, 5],
    goods: [
      ['Riz parfumé 25 kg', 14_500],
      ['Huile végétale 5 L', 5_800],
    ],
  },
  {
    from: 'Grossiste Akossombo',
    type: 'SPECIAL_SALE',
    title: 'Fin de stock de sucre',
    description: 'Déstockage',
    goods: [['Sucre en poudre 50 kg', 27_000]],
  },
  {
    from: 'Grossiste Akossombo',
    type: 'EVENT',
    title: 'Foire des vivres',
    description: 'Dégustations et prix de gros toute la journée.',
    days: [2, 3],
  },
  {
    from: 'Grossiste Akossombo',
    type: 'APPOINTMENT',
    title: 'Livraison par camion',
    description: 'Du lundi au samedi, 08:00 à 12:00',
    days: [1, 20],
    hours: ['08:00', '12:00'],
    price: 3_000,
  },
  {
    from: 'Grossiste Akossombo',
    type: 'OPPORTUNITY',
    title: 'Recherche deux chauffeurs',
    description: 'Permis poids lourd demandé.\nPour : Chauffeurs',
  },
  {
    from: 'Grossiste Akossombo',
    type: 'OTHER',
    title: 'Visite du dépôt',
    description: 'Venez voir où nous gardons vos vivres.',
  },
  { from: 'Chez Maman Riz', type: 'OTHER', title: 'Nouveau riz local' },
];

/**
 * A type without an entry here, such as EVENT, falls back to CONTACTER.
 */
const ACTIONS = { PROMOTION: 'COMMANDER', SPECIAL_SALE: 'COMMANDER', APPOINTMENT: 'DEMANDER' } as const;

/** What the neighbours offer, stored as the records that their phones would have sent. */
export function addNeighbourOffers(db: ServiceDatabase): void {
  const now = Date.now();
  // at(0) is now and at(5) is 120 hours later. liveOffers compares date_end with the current time
  // as text, which works because both are ISO strings in UTC.
  const at = (days: number) => new Date(now + days * DAY).toISOString();
  for (const { from, type, title, ...offer } of OFFERS) {
    const businessId = neighbourId(from);
    const owner = findRecord(db, 'BUSINESS', businessId)!.row.owner_user_id;
    // Two offers of one business need different titles, or they would share an id.
    const id = neighbourId(from, title);
    const times = { created_at: at(0), updated_at: at(0) };
    // Status and times come last, so they win over the same fields in the row.
    const save = (kind: 'OPPORTUNITY' | 'OPPORTUNITY_ITEM', row: RecordRow) =>
      saveRecord(db, kind, { ownerId: businessId, row: { ...row, status: 'ACTIVE', ...times } });

    // Compared with undefined, so a price of 0 would still count as paid. The delivery at 3000 is
    // PAID, the fair is FREE.
    const isPaid = offer.price !== undefined || offer.goods !== undefined;
    save('OPPORTUNITY', {
      id,
      business_id: businessId,
      type,
      title,
      description: offer.description ?? null,
      date_start: offer.days ? at(offer.days[0]) : null,
      date_end: offer.days ? at(offer.days[1]) : null,
      time_start: offer.hours?.[0] ?? null,
      time_end: offer.hours?.[1] ?? null,
      location_type: 'MY_BUSINESS',
      price_type: isPaid ? 'PAID' : 'FREE',
      price_amount: offer.price ?? null,
      action_type: type in ACTIONS ? ACTIONS[type as keyof typeof ACTIONS] : 'CONTACTER',
      created_by_user_id: owner,
    });
    for (const [name, price] of offer.goods ?? []) {
      // The name must match a stored article of this neighbour, or reading its selling_price below
      // throws.
      const articleId = neighbourId(from, name);
      save('OPPORTUNITY_ITEM', {
        id: neighbourId(from, `${title}, ${name}`),
        opportunity_id: id,
        article_id: articleId,
        article_name: name,
        price_amount: price,
        original_price: findRecord(db, 'ARTICLE', articleId)!.row.selling_price,
      });
    }
  }
}
