import type { Guides } from '../guides';

export const quotesGuides: Guides = {};
