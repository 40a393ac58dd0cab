import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useRef, useState } from 'react';
import { type IdentityLookup, lookupIdentityByPhone } from '@/api/network';
import type { CustomerRow } from '@/db/rows';

type Customer = Pick<CustomerRow, 'id' | 'full_name' | 'phone_number'>;

/** More questions at a time would hold up the sync, which shares the line. */
const AT_A_TIME = 4;

/** A customer who gets another number is somebody else to the network. */
const questionOf = ({ id, phone_number }: Customer): string => `${id} ${phone_number}`;

/**
 * Tells who of the customers is on the network. The service is asked about those shown, a few at a time, and once for
 * as long as the tab lives: without an answer of its own, again when the screen comes into view or shows others.
 */
export function useIdentities(
  shown: readonly Customer[],
): (customer: Customer) => IdentityLookup | undefined {
  const [identities, setIdentities] = useState<ReadonlyMap<string, IdentityLookup>>(new Map());
  /** Also those whose answer is on its way. */
  const asked = useRef(new Set<string>());

  const lookUp = async (customer: Customer): Promise<void> => {
    const question = questionOf(customer);
    asked.current.add(question);
    const { data, offline } = await lookupIdentityByPhone(customer.phone_number!, customer.full_name);
    if (!data || offline) asked.current.delete(question);
    // Most aren't: nothing needs to be drawn anew for them.
    if (data?.found) setIdentities((known) => new Map(known).set(question, data));
  };
  const askAboutShown = useEffectEvent(async (isWanted: () => boolean) => {
    const queue = shown.filter(
      (customer) => customer.phone_number && !asked.current.has(questionOf(customer)),
    );
    while (isWanted() && queue.length > 0) await Promise.all(queue.splice(0, AT_A_TIME).map(lookUp));
  });

  const questions = shown.map(questionOf).join();
  useFocusEffect(
    useCallback(() => {
      let isWanted = true;
      void askAboutShown(() => isWanted);
      return () => {
        isWanted = false;
      };
    }, [questions]),
  );
  return (customer) => identities.get(questionOf(customer));
}
