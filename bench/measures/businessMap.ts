/*
 * Sets the way from a reply's text to the pins in view against parsing that text alone. The town,
 * its reply and the view are made once beforehand, so neither side's time includes them.
 */
import type { BusinessMap } from '@/api/discovery';
import { areaSeen } from '@/screens/network/decouverteCarte/areas';
import { pinFinder } from '@/screens/network/decouverteCarte/pinFinder';
import { seeded } from '../../local-service/seededRandom';
import type { MakeMeasure } from '../run';

const BUSINESSES = 2_000;
const CENTER = { latitude: 6.3703, longitude: 2.3912 };
const ZOOM = 12;

/** From the reply about a town of 2,000 businesses to the pins of the first view: little more than reading the JSON. */
const measure: MakeMeasure = () => {
  // A fixed seed gives the same town on every run, so results can be compared.
  const random = seeded(7);
  // Adding three draws gathers the businesses around the centre. A sum of 1,500 lands on it; 2,300
  // lies 0.1 degrees away.
  const away = () => (random.upTo(1000) + random.upTo(1000) + random.upTo(1000) - 1500) / 8000;
  const businesses = Array.from({ length: BUSINESSES }, (_, index) => ({
    id: `00000000-0000-4000-8000-${String(index).padStart(12, '0')}`,
    business_name: `Commerce ${index}`,
    business_type: 'Commerce',
    latitude: CENTER.latitude + away(),
    longitude: CENTER.longitude + away(),
    boutique_slug: `commerce-${index}`,
    badges: { certified: index % 5 === 0, boutiqueActive: index % 3 > 0 },
  }));
  const reply = JSON.stringify({ success: true, businesses });
  const view = areaSeen(CENTER, ZOOM, { width: 390, height: 844 });
  return {
    name: 'Business map, from the reply to its first pins',
    app: async () => {
      const map: BusinessMap = JSON.parse(reply);
      return pinFinder(map.businesses)(view, ZOOM);
    },
    bare: () => JSON.parse(reply),
  };
};

export default measure;
