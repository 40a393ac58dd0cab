import type { Guides } from '../guides';

export const networkGuides: Guides = {};
