import type { Area } from '../area';

export const loadQuotes = () => ({});

export const quotes: Area = {};
