import type { Area } from '../area';

export const loadHome = () => ({});

export const home: Area = {};
