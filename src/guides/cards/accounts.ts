import type { Guides } from '../guides';

export const accountsGuides: Guides = {};
