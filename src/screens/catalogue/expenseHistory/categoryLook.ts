import { icons } from '@/ui/icons';

export type CategoryTone = 'orange' | 'blue' | 'red' | 'green' | 'amber';

const TONES: readonly CategoryTone[] = ['orange', 'blue', 'red', 'green'];
const ICONS = [icons.box, icons.truck, icons.bolt, icons.cash];

/** Alike on each phone, as it follows from the id alone. */
function hashId(id: string): number {
  let hash = 0;
  for (let index = 0; index < id.length; index++) hash = (hash * 31 + id.charCodeAt(index)) % 2 ** 32;
  return hash;
}

export const toneForCategory = (id: string | null): CategoryTone =>
  id === null ? 'amber' : TONES[hashId(id) % TONES.length]!;

export const iconForCategory = (id: string | null): string =>
  id === null ? icons.alert : ICONS[hashId(id) % ICONS.length]!;
