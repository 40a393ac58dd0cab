import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { type IdentityLookup, lookupIdentityByPhone } from '@/api/network';
import type { CustomerRow } from '@/db/rows';

type Customer = Pick<CustomerRow, 'id' | 'full_name' | 'phone_number'>;

/** More questions at a time would hold up the sync, which shares the line. */
const AT_A_TIME = 4;

/**
 * Who of the customers is on the network, by customer id. They are asked for while the screen is in view, a few at a
 * time and those without an answer first: hundreds may have a number.
 */
export function useIdentities(customers: readonly Customer[] | undefined) {
  const [identities, setIdentities] = useState<ReadonlyMap<string, IdentityLookup>>(new Map());
  const answered = useRef(new Map<string, IdentityLookup>());

  useFocusEffect(
    useCallback(() => {
      let inView = true;
      const ask = async () => {
        const withNumber = (customers ?? []).filter((customer) => customer.phone_number);
        const isNew = ({ id }: Customer) => !answered.current.has(id);
        const queue = [...withNumber.filter(isNew), ...withNumber.filter((customer) => !isNew(customer))];
        while (inView && queue.length > 0) {
          await Promise.all(queue.splice(0, AT_A_TIME).map((customer) => lookUp(customer, answered.current)));
          if (inView) setIdentities(new Map(answered.current));
        }
      };
      void ask();
      return () => {
        inView = false;
      };
    }, [customers]),
  );
  return identities;
}

async function lookUp(customer: Customer, answers: Map<string, IdentityLookup>): Promise<void> {
  const { data } = await lookupIdentityByPhone(customer.phone_number!, customer.full_name);
  if (data) answers.set(customer.id, data);
}
