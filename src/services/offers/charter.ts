import { CHARTER_ICONS } from './charterIcons';

/** What a business accepts when it asks to be verified. */
export const CHARTER_VERSION = '1';
export const CHARTER_IN_FORCE = '2026-11-15';
export const CHARTER_REVIEW_DAYS = 7;

/**
 * "refused": no verification while the business sells this; "watch": possible if it commits to improving;
 * "encouraged": put forward in the network.
 */
export type CharterLevel = 'refused' | 'watch' | 'encouraged';

interface InBoth {
  fr: string;
  en: string;
}

export interface CharterItem {
  name: InBoth;
  level: CharterLevel;
  /** What to sell or do in its place. Where the English is missing, it reads like the French. */
  alt?: { fr: string; en?: string };
}

export interface CharterFamily {
  id: string;
  /** The drawing itself, for `Icon` and `IconBadge`. */
  icon: string;
  tone: 'green' | 'orange' | 'blue' | 'red' | 'amber';
  title: InBoth;
  sub: InBoth;
  items: CharterItem[];
}

export const CHARTER_FAMILIES: CharterFamily[] = [
  {
    id: 'agri',
    icon: CHARTER_ICONS.leaf,
    tone: 'green',
    title: { fr: 'Pesticides et produits agricoles', en: 'Pesticides and farm products' },
    sub: { fr: 'Produits interdits ou sans notice', en: 'Banned or unlabelled products' },
    items: [
      {
        level: 'refused',
        name: {
          fr: 'Pesticides interdits (DDT, endosulfan, lindane)',
          en: 'Banned pesticides (DDT, endosulfan, lindane)',
        },
        alt: { fr: 'Produits homologués, préparation à base de neem', en: 'Approved products, neem extract' },
      },
      {
        level: 'refused',
        name: {
          fr: 'Pesticides sans étiquette, reversés en sachets ou en bouteilles',
          en: 'Pesticides without a label, repacked in bags or bottles',
        },
        alt: {
          fr: "Petits flacons fermés d'origine, avec leur notice",
          en: 'Small sealed packs from the maker, with instructions',
        },
      },
      {
        level: 'refused',
        name: {
          fr: 'Insecticide des champs mis sur les grains à manger',
          en: 'Field insecticide put on grain meant for eating',
        },
        alt: {
          fr: 'Grains bien secs, en sacs hermétiques ou bidons fermés',
          en: 'Well-dried grain in airtight bags or closed drums',
        },
      },
      {
        level: 'watch',
        name: { fr: 'Pesticides rangés à côté de la nourriture', en: 'Pesticides kept beside food' },
        alt: {
          fr: 'Une étagère à part, loin des enfants',
          en: "A shelf of their own, out of children's reach",
        },
      },
      {
        level: 'watch',
        name: {
          fr: "Engrais vendu au détail sans mode d'emploi",
          en: 'Fertiliser sold loose without instructions',
        },
        alt: {
          fr: 'La dose écrite sur le sachet ; compost ou fumier',
          en: 'The dose written on the bag; compost or manure',
        },
      },
    ],
  },
  {
    id: 'plastique',
    icon: CHARTER_ICONS.box,
    tone: 'blue',
    title: { fr: 'Plastiques, emballages et déchets', en: 'Plastics, packaging and waste' },
    sub: { fr: 'Sachets, électronique, piles', en: 'Bags, electronics, batteries' },
    items: [
      {
        level: 'refused',
        name: {
          fr: 'Câbles et appareils brûlés pour en tirer le métal',
          en: 'Cables and appliances burnt for their metal',
        },
        alt: {
          fr: 'Dénuder et démonter à la main, puis vendre au ferrailleur',
          en: 'Strip and take apart by hand, then sell to a scrap dealer',
        },
      },
      {
        level: 'refused',
        name: {
          fr: "Bidons de produits chimiques revendus pour l'eau ou l'huile",
          en: 'Chemical containers resold for water or cooking oil',
        },
        alt: { fr: "Bidons d'huile alimentaire, bien lavés", en: 'Cooking oil containers, well washed' },
      },
      {
        level: 'watch',
        name: {
          fr: 'Sachets et gobelets en plastique à usage unique',
          en: 'Single-use plastic bags and cups',
        },
        alt: { fr: 'Papier, feuilles, ou le sac du client', en: "Paper, leaves, or the customer's own bag" },
      },
      {
        level: 'watch',
        name: {
          fr: 'Piles et batteries usées jetées avec les ordures',
          en: 'Used batteries thrown out with the rubbish',
        },
        alt: {
          fr: 'Un carton pour les reprendre, remis au récupérateur',
          en: 'A box to take them back, handed to a collector',
        },
      },
      {
        level: 'watch',
        name: {
          fr: "Téléphones et appareils d'occasion vendus sans essai",
          en: 'Second-hand phones and appliances sold untested',
        },
        alt: { fr: 'Allumer et essayer devant le client', en: 'Switch on and try in front of the customer' },
      },
    ],
  },
  {
    id: 'chimie',
    icon: CHARTER_ICONS.brush,
    tone: 'orange',
    title: { fr: 'Beauté, peintures et produits chimiques', en: 'Beauty, paints and chemicals' },
    sub: { fr: 'Dépigmentants, plomb, mercure', en: 'Skin lighteners, lead, mercury' },
    items: [
      {
        level: 'refused',
        name: {
          fr: 'Crèmes et savons éclaircissants (mercure, hydroquinone, cortisone)',
          en: 'Skin-lightening creams and soaps (mercury, hydroquinone, steroids)',
        },
        alt: {
          fr: 'Beurre de karité, huile de coco, savon noir',
          en: 'Shea butter, coconut oil, black soap',
        },
      },
      {
        level: 'refused',
        name: { fr: 'Peintures au plomb', en: 'Lead paint' },
        alt: { fr: "Peinture à l'eau marquée « sans plomb »", en: 'Water-based paint marked "lead-free"' },
      },
      {
        level: 'refused',
        name: { fr: "Mercure pour l'orpaillage", en: 'Mercury for small-scale gold mining' },
        alt: { fr: 'Batée et rampe de lavage à tapis', en: 'Gold pans and sluice mats' },
      },
      {
        level: 'watch',
        name: {
          fr: 'Javel, soude ou acide vendus dans des bouteilles de boisson',
          en: 'Bleach, caustic soda or acid sold in drink bottles',
        },
        alt: {
          fr: "Bidon d'origine, avec étiquette et bouchon serré",
          en: 'The original container, labelled and tightly closed',
        },
      },
      {
        level: 'watch',
        name: {
          fr: "Teintures et défrisants sans liste d'ingrédients",
          en: 'Hair dyes and relaxers without a list of ingredients',
        },
        alt: { fr: 'Henné pur, produits à étiquette complète', en: 'Pure henna, products with a full label' },
      },
    ],
  },
  {
    id: 'sante',
    icon: CHARTER_ICONS.heart,
    tone: 'red',
    title: { fr: 'Médicaments et remèdes', en: 'Medicines and remedies' },
    sub: { fr: 'Médicaments de la rue, faux médicaments', en: 'Street and counterfeit medicines' },
    items: [
      {
        level: 'refused',
        name: {
          fr: 'Médicaments vendus dans la rue ou sur un étal',
          en: 'Medicines sold in the street or from a stall',
        },
        alt: {
          fr: 'Les génériques de la pharmacie ou du centre de santé',
          en: 'Generics from a pharmacy or a licensed chemical shop',
        },
      },
      {
        level: 'refused',
        name: { fr: 'Faux médicaments et médicaments périmés', en: 'Fake or expired medicines' },
        alt: {
          fr: 'Achat chez un grossiste agréé, dates vérifiées',
          en: 'Buying from a licensed wholesaler, dates checked',
        },
      },
      {
        level: 'refused',
        name: {
          fr: 'Drogues ; tramadol et autres calmants vendus sans ordonnance',
          en: 'Illegal drugs; tramadol and other strong painkillers sold without a prescription',
        },
        alt: { fr: 'Envoyer la personne au centre de santé', en: 'Sending the person to a clinic' },
      },
      {
        level: 'watch',
        name: {
          fr: 'Remèdes de plantes sans nom, ni dose, ni date',
          en: 'Herbal remedies without name, dose or date',
        },
        alt: {
          fr: 'Une étiquette : la plante, la dose, la date',
          en: 'A label: the plant, the dose, the date',
        },
      },
      {
        level: 'watch',
        name: { fr: 'Remèdes annoncés comme guérissant tout', en: 'Herbal mixtures said to cure everything' },
        alt: {
          fr: "Dire l'usage connu de la plante, sans promettre",
          en: 'Saying what the plant is used for, without promises',
        },
      },
    ],
  },
  {
    id: 'alim',
    icon: CHARTER_ICONS.food,
    tone: 'orange',
    title: { fr: 'Alimentation, boissons et tabac', en: 'Food, drinks and tobacco' },
    sub: { fr: 'Tabac, alcool, aliments à risque', en: 'Tobacco, alcohol, risky food' },
    items: [
      {
        level: 'refused',
        name: {
          fr: 'Cigarettes ou alcool vendus à des enfants',
          en: 'Cigarettes or alcohol sold to children',
        },
      },
      {
        level: 'refused',
        name: { fr: 'Aliments avariés, moisis ou périmés', en: 'Spoiled, mouldy or expired food' },
        alt: {
          fr: 'Baisser le prix avant la date, jamais après',
          en: 'Cutting the price before the date, never after',
        },
      },
      {
        level: 'refused',
        name: {
          fr: "Alcool frelaté (coupé à l'alcool à brûler ou industriel)",
          en: 'Adulterated spirits (cut with methylated or industrial alcohol)',
        },
        alt: { fr: 'Bouteilles scellées de producteurs connus', en: 'Sealed bottles from known makers' },
      },
      {
        level: 'watch',
        name: { fr: 'Bière, vin et liqueurs', en: 'Beer, wine and spirits' },
        alt: {
          fr: 'Bissap, gingembre et jus frais mis en avant',
          en: 'Sobolo, ginger drink and fresh juice at the front',
        },
      },
      {
        level: 'watch',
        name: { fr: "Cigarettes vendues à l'unité", en: 'Cigarettes sold by the stick' },
        alt: {
          fr: 'Le paquet entier, hors de la vue des enfants',
          en: "Whole packets, out of children's sight",
        },
      },
      {
        level: 'watch',
        name: {
          fr: 'Viande, poisson ou lait gardés sans glace ni frigo',
          en: 'Meat, fish or milk kept without ice or a fridge',
        },
        alt: {
          fr: 'Glacière et glace ; poisson fumé ou séché',
          en: 'An ice chest; smoked or dried fish',
        },
      },
      {
        level: 'watch',
        name: {
          fr: "Sachets d'eau sans marque, ou laissés au soleil",
          en: 'Sachet water without a brand, or left in the sun',
        },
        alt: {
          fr: "Eau d'un producteur autorisé, gardée à l'ombre",
          en: 'Water from a registered maker, kept in the shade',
        },
      },
      {
        level: 'watch',
        name: { fr: 'Plats cuisinés vendus sans couvercle', en: 'Cooked food sold uncovered' },
        alt: { fr: 'Un couvercle, une vitrine ou une moustiquaire', en: 'A lid, a glass case or a net' },
      },
      {
        level: 'encouraged',
        name: {
          fr: 'Produits locaux (riz du pays, gari, miel, fruits de saison)',
          en: 'Local products (local rice, gari, honey, fruit in season)',
        },
      },
    ],
  },
  {
    id: 'energie',
    icon: CHARTER_ICONS.fire,
    tone: 'amber',
    title: { fr: 'Énergie et combustibles', en: 'Energy and fuels' },
    sub: { fr: 'Essence en bidons, bois, charbon', en: 'Roadside fuel, wood, charcoal' },
    items: [
      {
        level: 'refused',
        name: {
          fr: "Gaz transvasé d'une bouteille dans une autre",
          en: 'Gas decanted from one cylinder into another',
        },
        alt: {
          fr: 'Échange de la bouteille vide chez un revendeur agréé',
          en: 'Having the cylinder filled or swapped at a licensed dealer',
        },
      },
      {
        level: 'watch',
        name: {
          fr: 'Essence vendue en bidons ou en bouteilles',
          en: 'Fuel sold by the roadside in gallons or bottles',
        },
        alt: {
          fr: "Bidons fermés, à l'ombre, loin du feu, et du sable à côté",
          en: 'Closed gallons in the shade, far from fire, with sand at hand',
        },
      },
      {
        level: 'watch',
        name: { fr: 'Bois de chauffe', en: 'Firewood' },
        alt: {
          fr: 'Coques de palmiste, épis de maïs égrenés',
          en: 'Palm kernel shells, empty maize cobs',
        },
      },
      {
        level: 'watch',
        name: { fr: 'Charbon de bois', en: 'Charcoal' },
        alt: {
          fr: 'Charbon de coques de coco, briquettes de sciure',
          en: 'Coconut-shell charcoal, sawdust briquettes',
        },
      },
      {
        level: 'encouraged',
        name: {
          fr: 'Énergie propre (lampes solaires, foyers améliorés)',
          en: 'Clean energy (solar lamps, stoves that save charcoal)',
        },
      },
    ],
  },
  {
    id: 'nature',
    icon: CHARTER_ICONS.shield,
    tone: 'green',
    title: { fr: 'Nature et faune', en: 'Nature and wildlife' },
    sub: { fr: 'Espèces protégées', en: 'Protected species' },
    items: [
      {
        level: 'refused',
        name: {
          fr: 'Animaux protégés, vivants ou en viande (pangolin, tortue de mer)',
          en: 'Protected animals, live or as meat (pangolin, sea turtle)',
        },
        alt: { fr: "Volaille, lapin ou aulacode d'élevage", en: 'Farmed poultry, rabbit or grasscutter' },
      },
      {
        level: 'refused',
        name: {
          fr: "Ivoire, peaux et écailles d'animaux protégés",
          en: 'Ivory, skins and scales of protected animals',
        },
        alt: {
          fr: 'Objets en corne de bœuf, en bois ou en perles',
          en: 'Goods made of cow horn, wood or beads',
        },
      },
      {
        level: 'watch',
        name: {
          fr: 'Poissons trop jeunes, pris au filet à petites mailles',
          en: 'Very small young fish, caught with fine-mesh nets',
        },
      },
      {
        level: 'encouraged',
        name: {
          fr: 'Emballages réutilisables (paniers, calebasses, bouteilles consignées)',
          en: 'Reusable packaging (baskets, calabashes, returnable bottles)',
        },
      },
    ],
  },
  {
    id: 'services',
    icon: CHARTER_ICONS.wrench,
    tone: 'red',
    title: { fr: 'Services et travail', en: 'Services and work' },
    sub: { fr: 'Enfants, sécurité, rejets', en: 'Children, safety, discharge' },
    items: [
      {
        level: 'refused',
        name: {
          fr: "Travail des enfants (à la place de l'école, ou dangereux)",
          en: 'Child labour (in place of school, or dangerous work)',
        },
      },
      {
        level: 'refused',
        name: {
          fr: "Papiers ou salaire d'un employé gardés pour qu'il ne parte pas",
          en: "A worker's papers or wages kept back so that they can't leave",
        },
      },
      {
        level: 'watch',
        name: {
          fr: 'Soudure ou chantier sans lunettes, gants ni chaussures fermées',
          en: 'Welding or building work without goggles, gloves or closed shoes',
        },
        alt: {
          fr: "Un équipement par personne, gardé à l'atelier",
          en: 'One set for each person, kept at the workshop',
        },
      },
      {
        level: 'watch',
        name: {
          fr: 'Huile de vidange versée au sol ou dans le caniveau',
          en: 'Used engine oil poured on the ground or into the gutter',
        },
        alt: { fr: 'Un fût fermé, vendu au récupérateur', en: 'A closed drum, sold to a collector' },
      },
      {
        level: 'watch',
        name: {
          fr: 'Atelier sans extincteur ni sortie dégagée',
          en: 'Workshop without a fire extinguisher or a clear way out',
        },
      },
    ],
  },
];

/** How many of a family's items stand at each level. */
export function charterCounts(family: CharterFamily): Record<CharterLevel, number> {
  const counts = { refused: 0, watch: 0, encouraged: 0 };
  for (const { level } of family.items) counts[level] += 1;
  return counts;
}
