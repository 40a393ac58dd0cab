import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { getCurrencyRates, type Rates } from '@/api/currency';
import { readItem, writeItem } from '@/platform/storage';
import { whenPaused } from '@/services/calm';
import { WORLD_CURRENCIES, type WorldCurrency } from './currencies';
import { formatNumber } from './format';
import { showAnswer } from './showAnswer';

const STORAGE_KEY = 'sorimo.displayCurrency';

/** The currency in which amounts in F are also shown, roughly. */
export interface DisplayCurrency {
  code: string;
  /** Ignores a code that is no currency. */
  setCode: (code: string) => void;
  /** What an amount in F is worth, or nothing while no rate is known. */
  convert: (amount: number) => string | undefined;
  rateLine: () => string | undefined;
}

const nothing = () => undefined;

const CurrencyContext = createContext<DisplayCurrency>({
  code: 'USD',
  setCode: nothing,
  convert: nothing,
  rateLine: nothing,
});

export const useCurrency = (): DisplayCurrency => useContext(CurrencyContext);

const findCurrency = (code: string | null): WorldCurrency | undefined =>
  WORLD_CURRENCIES.find((currency) => currency.code === code);

export function CurrencyProvider({ children }: { children: ReactNode }) {
  const [currency, setCurrency] = useState(WORLD_CURRENCIES[0]!);
  const rates = useRates(currency.code);
  const rate = currency.code === 'XOF' ? undefined : rates[currency.code];

  useEffect(() => {
    readItem(STORAGE_KEY)
      .then((stored) => setCurrency((current) => findCurrency(stored) ?? current))
      .catch(nothing);
  }, []);

  const setCode = (code: string) => {
    const chosen = findCurrency(code);
    if (!chosen) return;
    setCurrency(chosen);
    writeItem(STORAGE_KEY, code).catch(nothing);
  };

  return (
    <CurrencyContext
      value={{
        code: currency.code,
        setCode,
        convert: (amount) => (rate ? `${numberText(amount * rate)} ${currency.symbol}` : undefined),
        rateLine: () => (rate ? `1 ${currency.symbol} = ${numberText(1 / rate)} F` : undefined),
      }}
    >
      {children}
    </CurrencyContext>
  );
}

/** Asked for again with each change of currency; F itself needs no rate. */
function useRates(code: string): Rates {
  const [rates, setRates] = useState<Rates>({});
  useEffect(() => {
    if (code === 'XOF') return;
    // The first screens don't convert.
    return showAnswer(whenPaused().then(getCurrencyRates), ({ data }) => {
      if (data?.rates) setRates(data.rates);
    });
  }, [code]);
  return rates;
}

/** Small values keep more decimals, so that a rate stays readable. */
function numberText(value: number): string {
  const size = Math.abs(value);
  const decimals = size >= 1000 ? 0 : size >= 1 ? 2 : 4;
  return formatNumber(value, decimals, 'fr').replace(/\s/g, ' ');
}
