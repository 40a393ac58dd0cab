import type { Translate } from '@/i18n/translate';
import { isUnitCode } from '@/services/catalogue/units';

/** A stored unit as people read it: the label of a code, and any other text as it was typed. */
export const unitLabel = (unit: string, t: Translate): string =>
  isUnitCode(unit) ? t(`unit.${unit}`) : unit;
