import type { Guides } from '../guides';

export const kingdomGuides: Guides = {};
