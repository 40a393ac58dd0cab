import type { Guides } from '../guides';

export const shopGuides: Guides = {};
