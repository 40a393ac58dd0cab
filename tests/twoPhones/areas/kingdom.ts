import type { Area } from '../area';

export const loadKingdom = () => ({});

export const kingdom: Area = {};
