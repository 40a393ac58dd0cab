import type { Guides } from '../guideTypes';

export const accountsGuides: Guides = {};
