import type { Area } from '../area';

export const loadNetwork = () => ({});

export const network: Area = {};
