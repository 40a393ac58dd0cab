/** What a neighbourhood shop in Lomé sells, with usual prices in F CFA. */
export interface Good {
  /**
   * Shown to customers as it stands, with the pack size in it: two sizes of one product are two
   * goods, each with its own stock.
   */
  name: string;
  category: string;
  /**
   * Also decides how many one sale takes: `fillCart` allows up to 6 below 500, up to 3 below 2000
   * and a single one from there on.
   */
  price: number;
  unit?: string;
  /** How many the shop orders at a time; a service has none. */
  order?: number;
  /** Bought this much more often than the others. */
  demand?: number;
  /** The owner forgets to order it: it runs out. */
  neglected?: true;
}

/**
 * The order of the entries counts: `openShop` pairs each one with the article at the same index. A
 * good is reordered in the morning once its stock is under a third of `order`: with 150, a stock
 * of 49 becomes 199, while 50 stays as it is. The entries without `order` are services, whose
 * stock never ends. An absent `demand` weighs 1, so the weights add up to 88, and one draw gives
 * the 1 kg rice 5 times in 88 but the candles once in 88. Moving an entry or changing a weight
 * shifts what the seeded draws land on, and so the whole month of sales.
 */
export const GOODS: readonly Good[] = [
  { name: 'Riz parfumé 1 kg', category: 'Épicerie', price: 700, unit: 'Kg', order: 150, demand: 5 },
  { name: 'Riz parfumé 25 kg', category: 'Épicerie', price: 16500, unit: 'Sac', order: 8 },
  { name: 'Huile végétale 1 L', category: 'Épicerie', price: 1200, unit: 'Litre', order: 60, demand: 4 },
  { name: 'Huile végétale 5 L', category: 'Épicerie', price: 5800, order: 10 },
  { name: 'Sucre en morceaux 1 kg', category: 'Épicerie', price: 800, unit: 'Kg', order: 60, demand: 3 },
  { name: 'Sel fin 500 g', category: 'Épicerie', price: 150, order: 40 },
  { name: 'Spaghetti 500 g', category: 'Épicerie', price: 450, order: 80, demand: 4 },
  { name: 'Tomate concentrée 70 g', category: 'Épicerie', price: 150, order: 150, demand: 5 },
  { name: 'Cube de bouillon', category: 'Épicerie', price: 25, order: 400, demand: 5 },
  { name: 'Sardines à l’huile', category: 'Épicerie', price: 600, order: 60, demand: 2 },
  { name: 'Lait concentré sucré', category: 'Épicerie', price: 650, order: 60, demand: 3 },
  { name: 'Lait en poudre 400 g', category: 'Épicerie', price: 2600, order: 15, neglected: true },
  { name: 'Café soluble (sachet)', category: 'Épicerie', price: 50, order: 200, demand: 3 },
  { name: 'Farine de maïs 1 kg', category: 'Épicerie', price: 400, unit: 'Kg', order: 80, demand: 3 },
  { name: 'Gari 1 kg', category: 'Épicerie', price: 500, unit: 'Kg', order: 80, demand: 3 },
  { name: 'Haricots secs 1 kg', category: 'Épicerie', price: 900, unit: 'Kg', order: 40 },
  { name: 'Eau minérale 1,5 L', category: 'Boissons', price: 500, order: 72, demand: 4 },
  { name: 'Eau en sachet (pack de 30)', category: 'Boissons', price: 600, order: 40, demand: 3 },
  { name: 'Soda 33 cl', category: 'Boissons', price: 350, order: 96, demand: 4 },
  { name: 'Jus de bissap 50 cl', category: 'Boissons', price: 300, order: 36, demand: 2 },
  { name: 'Bière locale 65 cl', category: 'Boissons', price: 700, order: 48, demand: 3 },
  { name: 'Savon de Marseille', category: 'Hygiène', price: 350, order: 60, demand: 3 },
  { name: 'Lessive en poudre 250 g', category: 'Hygiène', price: 400, order: 60, demand: 3 },
  { name: 'Dentifrice', category: 'Hygiène', price: 700, order: 24 },
  { name: 'Papier hygiénique (4 rouleaux)', category: 'Hygiène', price: 800, order: 30 },
  { name: 'Couches bébé (paquet)', category: 'Hygiène', price: 3500, order: 12, neglected: true },
  { name: 'Eau de Javel 1 L', category: 'Hygiène', price: 500, order: 24 },
  { name: 'Œufs (plateau de 30)', category: 'Frais', price: 2400, unit: 'Plateau', order: 20, demand: 2 },
  { name: 'Pain sucré', category: 'Frais', price: 250, order: 120, demand: 5 },
  { name: 'Yaourt nature', category: 'Frais', price: 300, order: 40, demand: 2 },
  { name: 'Ampoule LED 9 W', category: 'Maison', price: 1000, order: 20 },
  { name: 'Piles AA (paire)', category: 'Maison', price: 300, order: 40 },
  { name: 'Bougies (paquet)', category: 'Maison', price: 500, order: 20, neglected: true },
  { name: 'Recharge de gaz 6 kg', category: 'Maison', price: 4400, order: 10 },
  { name: 'Photocopie', category: 'Services', price: 25, unit: 'Prestation', demand: 3 },
  { name: 'Livraison dans le quartier', category: 'Services', price: 500, unit: 'Prestation' },
];

/**
 * `sell` picks from these for a sale on credit, for change that is returned later, and for some of
 * the other sales. The remaining sales carry no customer. Two entries have no phone number on
 * purpose of the type, where `phone` is optional, so the demo also shows customers who can't be
 * called. Like the goods, the list feeds seeded draws: another length or order gives other
 * customers to the same sales.
 */
export const CUSTOMERS: readonly { name: string; phone?: string }[] = [
  { name: 'Ama Koffi', phone: '+22890214578' },
  { name: 'Yao Agbeko', phone: '+22891457820' },
  { name: 'Maman Essi', phone: '+22892365410' },
  { name: 'Kossi Dogbe', phone: '+22893652147' },
  { name: 'Restaurant Chez Tanti', phone: '+22890987412' },
  { name: 'Akouvi Lawson', phone: '+22899632587' },
  { name: 'Ibrahim Traoré', phone: '+22898741253' },
  { name: 'École Les Petits Génies', phone: '+22822251470' },
  { name: 'Fatou Diallo', phone: '+22897412589' },
  { name: 'Koffi le mécanicien' },
  { name: 'Tanti Adjo' },
  { name: 'Sena Amouzou', phone: '+22893214785' },
];
