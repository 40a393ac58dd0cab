import type { Area } from '../area';

export const loadShop = () => ({});

export const shop: Area = {};
