import { useState } from 'react';
import type { CustomerRow } from '@/db/rows';
import { useSession } from '@/services/accounts/session';
import { createCustomer, findCustomerByPhone } from '@/services/sales/customers';
import { useSubmission } from '@/ui/useSubmission';

const empty = { name: '', phone: '' };

/** The form that adds a customer, unless the number belongs to one already. */
export function useNewClient(reload: () => Promise<void>) {
  const { businessId, userId } = useSession();
  const [open, setOpen] = useState(false);
  const [form, setForm] = useState(empty);
  const [duplicate, setDuplicate] = useState<CustomerRow | null>(null);
  const { busy, error, submit } = useSubmission();

  const close = () => {
    setForm(empty);
    setOpen(false);
  };
  const fullName = form.name.trim();

  return {
    open,
    setOpen,
    form,
    change: (part: Partial<typeof empty>) => setForm((typed) => ({ ...typed, ...part })),
    busy,
    error,
    canSave: fullName !== '',
    save: () =>
      submit(async () => {
        const phoneNumber = form.phone.trim() || null;
        const owner = phoneNumber && (await findCustomerByPhone(businessId, phoneNumber));
        if (owner) {
          setDuplicate(owner);
          return;
        }
        await createCustomer({ businessId, createdByUserId: userId, fullName, phoneNumber });
        close();
        await reload();
      }),
    duplicate,
    /** Returns the customer who has the number. */
    takeDuplicate: () => {
      setDuplicate(null);
      close();
      return duplicate!;
    },
    closeDuplicate: () => setDuplicate(null),
  };
}

export type NewClient = ReturnType<typeof useNewClient>;
