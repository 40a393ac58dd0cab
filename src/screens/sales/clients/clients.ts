import { formatPhoneWithCountryCode } from '@/services/phoneNumbers';
import type { CustomerWithStats } from '@/services/sales/customers';
import { matches, matchesPhone } from '@/services/search';

export type ClientsFilter = 'ALL' | 'DEBT' | 'CHANGE' | 'NONE';

export interface ClientsFilters {
  search: string;
  filter: ClientsFilter;
}

const PASSES: Record<ClientsFilter, (customer: CustomerWithStats) => boolean> = {
  ALL: () => true,
  DEBT: ({ currentDebt }) => currentDebt > 0,
  CHANGE: ({ currentChangeDue }) => currentChangeDue > 0,
  NONE: ({ currentDebt, currentChangeDue }) => currentDebt === 0 && currentChangeDue === 0,
};

export const isClientsFilter = (value: unknown): value is ClientsFilter =>
  Object.hasOwn(PASSES, String(value));

/** The customers whose name or number contains the text, in their order. */
export function filterClients(
  customers: readonly CustomerWithStats[],
  { search, filter }: ClientsFilters,
): CustomerWithStats[] {
  return customers.filter(
    (customer) =>
      PASSES[filter](customer) &&
      (matches(customer.full_name, search) || matchesPhone(customer.phone_number, search)),
  );
}

const COUNTRY = /^229/;

/** A number as others in the shop may see it: its first and last two digits. */
export function maskToFirstAndLastTwo(phoneNumber: string): string {
  const digits = formatPhoneWithCountryCode(phoneNumber).replace(/\D/g, '').replace(COUNTRY, '');
  return digits.length < 6 ? phoneNumber : `${digits.slice(0, 2)} •• •• •• ${digits.slice(-2)}`;
}

/** Gives a name the same colour wherever it stands. */
export function colorIndexOf(name: string): number {
  let hash = 0;
  for (let index = 0; index < (name || '?').length; index++) {
    hash = (Math.imul(hash, 31) + (name || '?').charCodeAt(index)) >>> 0;
  }
  return hash;
}
