import { measureOpening } from '../longQuote';
import type { MakeMeasure } from '../run';

const measure: MakeMeasure = (shop) => measureOpening(shop, 'Open a quote of 60 lines, prices unchanged', 0);

export default measure;
