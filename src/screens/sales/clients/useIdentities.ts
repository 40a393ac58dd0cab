import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffectEvent, useRef, useState } from 'react';
import { type IdentityLookup, lookupIdentityByPhone } from '@/api/network';
import type { CustomerRow } from '@/db/rows';

type Customer = Pick<CustomerRow, 'id' | 'full_name' | 'phone_number'>;

/** More questions at a time would hold up the sync, which shares the line. */
const AT_A_TIME = 4;

/** Who of the customers is on the network, by customer id. They are asked for a few at a time, and each once. */
export function useIdentities(customers: readonly Customer[]) {
  const [identities, setIdentities] = useState<ReadonlyMap<string, IdentityLookup>>(new Map());
  const answered = useRef(new Map<string, IdentityLookup>());

  const ask = useEffectEvent(async (isInView: () => boolean) => {
    const queue = customers.filter(({ id, phone_number }) => phone_number && !answered.current.has(id));
    while (isInView() && queue.length > 0) {
      await Promise.all(queue.splice(0, AT_A_TIME).map((customer) => lookUp(customer, answered.current)));
      if (isInView()) setIdentities(new Map(answered.current));
    }
  });
  const shown = customers.map(({ id }) => id).join();
  useFocusEffect(
    useCallback(() => {
      let inView = true;
      void ask(() => inView);
      return () => {
        inView = false;
      };
    }, [shown]),
  );
  return identities;
}

async function lookUp(customer: Customer, answers: Map<string, IdentityLookup>): Promise<void> {
  const { data } = await lookupIdentityByPhone(customer.phone_number!, customer.full_name);
  if (data) answers.set(customer.id, data);
}
