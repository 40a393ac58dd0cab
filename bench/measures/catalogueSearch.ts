import { filterCatalogue, getCatalogue } from '@/services/catalogue/catalogue';
import type { MakeMeasure } from '../run';

/** A keystroke searches what is loaded: it costs the same however much was sold. */
const measure: MakeMeasure = async ({ bare, businessId }) => {
  const loaded = await getCatalogue(businessId);
  return {
    name: 'Search in the catalogue',
    app: async () => filterCatalogue(loaded, { search: 'cle 1' }),
    bare: () =>
      bare
        .prepare(`SELECT id, name, selling_price FROM articles WHERE business_id = ? AND name LIKE '%cle 1%'`)
        .all(businessId),
  };
};

export default measure;
