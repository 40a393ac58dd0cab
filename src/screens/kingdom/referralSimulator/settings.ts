import { readNumber } from '@/ui/readNumber';
import { groupDigits } from '@/ui/typedAmounts';

/** What a run is made with, as it is kept on the phone. */
export interface SimulatorSettings {
  businessCount: number;
  /** In percent. */
  commissionRate: number;
  hopCount: number;
  currency: string;
}

export const FIRST_SETTINGS: SimulatorSettings = {
  businessCount: 1000,
  commissionRate: 0.1,
  hopCount: 10,
  currency: 'XOF',
};

/** The same while it is being typed. */
export type TypedSettings = Record<keyof SimulatorSettings, string>;

export const typedOf = ({ businessCount, commissionRate, hopCount, currency }: SimulatorSettings) => ({
  businessCount: String(businessCount),
  commissionRate: String(commissionRate),
  hopCount: String(hopCount),
  currency,
});

/** 0 without a number. */
export const readWhole = (text: string): number => Math.trunc(readNumber(text) ?? 0);

export const readSettings = ({ businessCount, commissionRate, hopCount, currency }: TypedSettings) => ({
  businessCount: readWhole(businessCount),
  commissionRate: readNumber(commissionRate) ?? 0,
  hopCount: readWhole(hopCount),
  currency,
});

/** At most two decimals: "2,5 XOF". */
export const formatMoney = (amount: number, currency: string): string =>
  `${groupDigits(String(Math.round(amount * 100) / 100).replace('.', ','))} ${currency}`;

const FRANCS_PER_DOLLAR = 575;

/** Of francs, whatever currency stands in the settings. */
export const formatUsd = (amount: number): string => formatMoney(amount / FRANCS_PER_DOLLAR, '$');
