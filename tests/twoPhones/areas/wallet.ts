import type { Area } from '../area';

export const loadWallet = () => ({});

export const wallet: Area = {};
