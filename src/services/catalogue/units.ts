import { catalogueTexts } from '@/i18n/texts/catalogue';
import { toPlain } from '@/services/search';

// A unit is stored as a code or as somebody has typed it.

const UNIT_CODES = [
  'UNIT',
  'BAG',
  'CARTON',
  'PACK',
  'LOT',
  'BOX',
  'KG',
  'G',
  'TON',
  'LITER',
  'ML',
  'CL',
  'METER',
  'SQUARE_METER',
  'PRESTATION',
  'HOUR',
  'OTHER',
] as const;

export type UnitCode = (typeof UNIT_CODES)[number];

export const isUnitCode = (unit: string): unit is UnitCode =>
  (UNIT_CODES as readonly string[]).includes(unit);

/** How an expense tells it: in French, like all that stands in the books. */
export const unitInBooks = (unit: string | null): string => {
  if (!unit) return 'unités';
  return isUnitCode(unit) ? catalogueTexts[`unit.${unit}`].fr : unit;
};

/** The code that reads like this in either language, else the text itself. */
function toCode(unit: string): string {
  if (isUnitCode(unit)) return unit;
  const plain = toPlain(unit);
  const readsAlike = (code: UnitCode) =>
    Object.values(catalogueTexts[`unit.${code}`]).some((label) => toPlain(label) === plain);
  return UNIT_CODES.find(readsAlike) ?? plain;
}

/** Whether people read the same unit: "UNIT" is "Unité". */
export const isSameUnit = (one: string, other: string): boolean => toCode(one) === toCode(other);
