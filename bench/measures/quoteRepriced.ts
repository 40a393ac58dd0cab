import { measureOpening } from '../longQuote';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = (shop) =>
  measureOpening(shop, 'Open a quote of 60 lines, all prices changed', 50);

export default measure;
