import { atTime } from '../local-service/demo/otherTime';
import type { FullShop } from './fullShop';

/** Runs the work on the day of the full shop's last sale: today its periods would be empty. */
export function onLastDay({ bare }: FullShop): <T>(work: () => Promise<T>) => Promise<T> {
  const { last } = bare.prepare('SELECT MAX(sale_date) AS last FROM sales').get() as { last: string };
  return (work) => atTime(new Date(last), work);
}
