import type { Guides } from '../guides';

export const walletGuides: Guides = {};
