/** A business around the demo shop, as somebody there would describe it. */
export interface Neighbour {
  /**
   * Goes into each id that neighbourId derives, as do the names of the goods. A new name therefore
   * makes new ids, and two neighbours must not share one.
   */
  name: string;
  /**
   * The phone number tells whether the neighbour is stored already, so it must be unique in the
   * list. Its start counts too: a search by COUNTRY compares it with the calling code, so +228
   * leaves out the numbers in +229.
   */
  owner: [firstName: string, lastName: string, phoneNumber: string];
  /**
   * With 'Services' the goods become articles of type SERVICE, with the other two PRODUCT.
   */
  type: 'Commerce' | 'Restaurant' | 'Services';
  /**
   * Searched like the name of the business, so a word here finds it even if none of its goods
   * fits.
   */
  specialty: string;
  /** Kilometres to the north and to the east of the demo shop. */
  north: number;
  /**
   * Negative values go south and west: north -0.8 with east 1.1 lies to the south-east. Both are
   * required even where a place overrides them.
   */
  east: number;
  /** A place far away instead. */
  place?: [city: string, country: string, latitude: number, longitude: number];
  /** Without an open online shop people can still find it. */
  slug?: string;
  /**
   * Adds 3 points to the score in a search, as much as being 15 km nearer.
   */
  certified?: boolean;
  /**
   * The same hours hold on all seven days. Left out, opening time, closing time and open days are
   * all stored as null.
   */
  hours?: [opening: string, closing: string];
  /**
   * Prices are in XOF. A stock left out means that the good isn't counted, while 0 means that none
   * is left.
   */
  goods: [name: string, price: number, stock?: number][];
}

/**
 * Typed as a pair so that it can be spread at the head of a place, which has four fixed positions.
 */
const COTONOU: [string, string] = ['Cotonou', 'BJ'];

/**
 * Tests rely on these names, distances, stocks and hours, so a change here can alter who is found
 * and in which order. Whoever is added also answers messages in playNeighbours once stored.
 */
export const NEIGHBOURS: readonly Neighbour[] = [
  {
    name: 'Grossiste Akossombo',
    owner: ['Yawa', 'Akakpo', '+22890555101'],
    type: 'Commerce',
    specialty: 'Vivres et boissons en gros',
    north: 1.2,
    east: 0.6,
    slug: 'grossiste-akossombo',
    certified: true,
    hours: ['06:00', '19:00'],
    goods: [
      ['Riz parfumé 25 kg', 15500, 40],
      ['Huile végétale 5 L', 6200, 24],
      ['Sucre en poudre 50 kg', 29500, 4],
      ['Eau minérale 1,5 L (pack de 6)', 2100, 60],
      ['Lait concentré (carton)', 14800, 12],
    ],
  },
  {
    name: 'Chez Maman Riz',
    owner: ['Afi', 'Dossou', '+22890555102'],
    type: 'Commerce',
    specialty: 'Riz local et céréales',
    north: -0.8,
    east: 1.1,
    slug: 'maman-riz',
    hours: ['07:00', '20:00'],
    goods: [
      ['Riz local étuvé 1 kg', 650, 80],
      ['Maïs blanc 1 kg', 300, 120],
      ['Haricot rouge 1 kg', 900, 0],
    ],
  },
  {
    name: 'Plomberie Express',
    owner: ['Komi', 'Adjovi', '+22890555103'],
    type: 'Services',
    specialty: 'Plombier, sanitaires et dépannage',
    north: 0.4,
    east: -1.9,
    slug: 'plomberie-express',
    hours: ['08:00', '18:00'],
    goods: [
      ["Réparation d'une fuite", 5000],
      ["Pose d'un robinet", 7500],
    ],
  },
  {
    name: 'Maquis La Terrasse',
    owner: ['Essi', 'Lawson', '+22890555104'],
    type: 'Restaurant',
    specialty: 'Cuisine togolaise',
    north: 1.9,
    east: -0.7,
    slug: 'maquis-la-terrasse',
    certified: true,
    hours: ['11:00', '23:00'],
    goods: [
      ['Foufou sauce arachide', 1500],
      ['Riz au gras et poulet', 2000],
      ['Jus de bissap', 500],
    ],
  },
  {
    name: 'Atelier Couture Grâce',
    owner: ['Grâce', 'Amouzou', '+22890555105'],
    type: 'Services',
    specialty: 'Couture et retouches',
    north: -1.6,
    east: -0.9,
    goods: [
      ['Robe sur mesure', 12000],
      ['Retouche simple', 1000],
    ],
  },
  {
    name: 'Marché frais de Tsévié',
    owner: ['Kossi', 'Agbodjan', '+22890555106'],
    type: 'Commerce',
    specialty: 'Fruits et légumes',
    north: 40,
    east: 2,
    slug: 'marche-frais',
    hours: ['06:00', '18:00'],
    goods: [
      ['Tomates 1 kg', 700, 50],
      ['Ananas', 400, 35],
    ],
  },
  {
    name: 'Karité du Nord',
    owner: ['Rachida', 'Ouro', '+22890555107'],
    type: 'Commerce',
    specialty: 'Beurre de karité et savons',
    north: 0,
    east: 0,
    place: ['Kara', 'TG', 9.551, 1.186],
    slug: 'karite-du-nord',
    certified: true,
    goods: [
      ['Beurre de karité 1 kg', 3500, 90],
      ['Savon noir', 500, 200],
    ],
  },
  {
    name: 'Ganhi Téléphones',
    owner: ['Rodrigue', 'Houngbédji', '+22997555108'],
    type: 'Commerce',
    specialty: 'Téléphones et accessoires',
    north: 0,
    east: 0,
    place: [...COTONOU, 6.3603, 2.4312],
    slug: 'ganhi-telephones',
    certified: true,
    hours: ['08:30', '19:30'],
    goods: [
      ['Iphone 13 reconditionné', 285000, 3],
      ['Chargeur rapide', 5000, 40],
    ],
  },
  {
    name: 'Dantokpa Pagnes',
    owner: ['Reine', 'Ahouansou', '+22997555109'],
    type: 'Commerce',
    specialty: 'Pagnes et tissus',
    north: 0,
    east: 0,
    place: [...COTONOU, 6.3733, 2.4342],
    slug: 'dantokpa-pagnes',
    goods: [['Pagne wax 6 yards', 18000, 25]],
  },
  {
    name: 'Zem Livraison Cadjèhoun',
    owner: ['Prosper', 'Gnonlonfoun', '+22997555110'],
    type: 'Services',
    specialty: 'Livraison de colis à moto',
    north: 0,
    east: 0,
    place: [...COTONOU, 6.3553, 2.3922],
    goods: [['Course en ville', 1000]],
  },
];
