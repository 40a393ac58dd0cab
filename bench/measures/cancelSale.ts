/*
 * Measures cancelling a sale, with a new sale made for it beforehand.
 */
import { type CreateSaleResult, cancelSale } from '@/services/sales/sales';
import { recordBare } from '../replay';
import type { MakeMeasure } from '../run';
import { makeSell } from './createSale';

const measure: MakeMeasure = async (shop) => {
  const sell = makeSell(shop);
  let { sale }: CreateSaleResult = await sell();
  // Reads `sale` when called, so it cancels whichever sale `prepare` made last; a copy of the id
  // would keep naming the first, already cancelled one.
  const cancel = () => cancelSale(sale.id, shop.userId);
  const bare = await recordBare(shop, cancel);
  return {
    name: 'Cancel a sale',
    prepare: async () => {
      ({ sale } = await sell());
    },
    app: cancel,
    bare,
  };
};

export default measure;
