import type { Area } from '../area';

export const loadOffers = () => ({});

export const offers: Area = {};
