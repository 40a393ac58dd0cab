import type { Translate } from '@/i18n/translate';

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

const isCode = (unit: string): unit is (typeof UNIT_CODES)[number] =>
  (UNIT_CODES as readonly string[]).includes(unit);

/** A stored unit as people read it: the label of a code, and any other text as it was typed. */
export const unitLabel = (unit: string, t: Translate): string => (isCode(unit) ? t(`unit.${unit}`) : unit);
