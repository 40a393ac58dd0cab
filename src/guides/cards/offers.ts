import type { Guides } from '../guides';

export const offersGuides: Guides = {};
