import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useParams } from '@/navigation/useNavigation';
import { getNotesForCustomer } from '@/services/sales/customerNotes';
import {
  getCustomerById,
  getCustomerEngagements,
  getCustomerPurchases,
  updateCustomer,
} from '@/services/sales/customers';
import { sumOf } from '@/services/sales/saleMoney';
import { useIdentityOf } from '@/ui/useIdentityOf';
import { useRecords } from '@/ui/useRecords';
import { useSubmission } from '@/ui/useSubmission';

interface Draft {
  name: string;
  phone: string;
}

/** One customer with everything that is between them and the business. */
export function useClientDetail() {
  const { customerId, userId } = useParams<'ClientDetail'>();
  const { data, reload } = useRecords(`client:${customerId}`, async () => ({
    customer: await getCustomerById(customerId),
    purchases: await getCustomerPurchases(customerId),
    engagements: await getCustomerEngagements(customerId),
    notes: await getNotesForCustomer(customerId),
  }));
  const customer = data?.customer ?? null;
  const identity = useIdentityOf(customer?.phone_number, customer?.full_name);

  const [editing, setEditing] = useState(false);
  const [draft, setDraft] = useState<Partial<Draft> | null>(null);
  const { busy, error, submit, showError } = useSubmission();
  // What was typed and not saved is forgotten once the screen was left.
  useFocusEffect(useCallback(() => setDraft(null), []));

  const form = { name: customer?.full_name ?? '', phone: customer?.phone_number ?? '', ...draft };
  const fullName = form.name.trim();
  return {
    customer,
    identity,
    purchases: data?.purchases ?? [],
    total: sumOf((data?.purchases ?? []).map((purchase) => purchase.totalAmount)),
    debts: (data?.engagements ?? []).filter(({ type }) => type === 'DEBT'),
    changeDues: (data?.engagements ?? []).filter(({ type }) => type === 'CHANGE_DUE'),
    notes: data?.notes ?? [],
    edit: {
      open: editing,
      setOpen: (open: boolean) => {
        showError(null);
        setEditing(open);
      },
      form,
      change: (part: Partial<Draft>) => setDraft({ ...draft, ...part }),
      busy,
      error,
      canSave: fullName !== '',
      save: () =>
        submit(async () => {
          // Another phone may have changed meanwhile what was left alone here.
          const present = await getCustomerById(customerId);
          const changes = {
            fullName: draft?.name === undefined ? (present?.full_name ?? fullName) : fullName,
            phoneNumber: draft?.phone === undefined ? present?.phone_number : form.phone.trim() || null,
          };
          await updateCustomer(customerId, changes, userId);
          await reload();
          setDraft(null);
          setEditing(false);
        }),
    },
  };
}

export type ClientDetail = ReturnType<typeof useClientDetail>;
