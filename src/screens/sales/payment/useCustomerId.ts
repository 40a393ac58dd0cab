import { useRef, useState } from 'react';
import type { CustomerRow } from '@/db/rows';
import { useBackKey } from '@/navigation/useBackKey';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { createCustomer, findCustomerByPhone, searchCustomers } from '@/services/sales/customers';
import { useLatestAnswer } from '@/ui/showAnswer';
import { useSubmission } from '@/ui/useSubmission';
import { useRecordSale } from './useRecordSale';

/** Finds or creates the customer of a sale; the choice records the sale at once. */
export function useCustomerId() {
  const navigation = useNavigation();
  const params = useParams<'CustomerId'>();
  const { businessId, userId, reason } = params;
  const recordSale = useRecordSale();
  const { busy, error, submit, showError } = useSubmission();
  const search = useCustomerSearch(businessId);
  const [form, setForm] = useState({ name: '', phone: '' });
  const [isNew, setIsNew] = useState(false);
  const [duplicate, setDuplicate] = useState<CustomerRow | null>(null);
  const created = useRef<CustomerRow>(null);

  const record = (customer: CustomerRow) =>
    recordSale({
      businessId,
      createdByUserId: userId,
      items: params.items,
      encaissements: params.encaissements,
      customerId: customer.id,
      changeHandling: params.changeHandling ?? (reason === 'CHANGE_DUE' ? 'TO_RETURN_LATER' : undefined),
      sourceMessageId: params.sourceMessageId,
      paidOnline: params.paidOnline,
      debtDueDate: params.debtDueDate,
    });

  const fullName = form.name.trim();
  const phoneNumber = form.phone.trim() || null;

  /** After a failed sale the customer exists already, and is the one to use as long as the form says the same. */
  const isCreated = () =>
    created.current?.full_name === fullName && created.current.phone_number === phoneNumber;

  const continueWithForm = () =>
    submit(async () => {
      if (!fullName) return;
      if (!isCreated()) {
        const owner = phoneNumber && (await findCustomerByPhone(businessId, phoneNumber));
        if (owner) {
          setDuplicate(owner);
          return;
        }
        created.current = await createCustomer({
          businessId,
          createdByUserId: userId,
          fullName,
          phoneNumber,
        });
      }
      await record(created.current!);
    });

  const showForm = (shown: boolean) => {
    showError(null);
    setIsNew(shown);
  };
  const backToSearch = () => showForm(false);
  // Nobody leaves a sale that is being recorded: from the payment it could be charged again.
  const back = busy ? () => {} : isNew ? backToSearch : null;
  useBackKey(back);

  return {
    reason,
    search,
    busy,
    error,
    choose: (customer: CustomerRow) => submit(() => record(customer)),

    isNew,
    openForm: () => {
      setForm({ ...form, name: search.query });
      showForm(true);
    },
    backToSearch,
    goBack: back ?? navigation.goBack,
    form,
    setName: (name: string) => setForm((typed) => ({ ...typed, name })),
    setPhone: (phone: string) => setForm((typed) => ({ ...typed, phone })),
    canContinue: fullName !== '',
    continueWithForm,

    duplicate,
    useDuplicate: () => {
      setDuplicate(null);
      void submit(() => record(duplicate!));
    },
    closeDuplicate: () => setDuplicate(null),
  };
}

export type CustomerId = ReturnType<typeof useCustomerId>;

/** Searches at each keystroke; only the answer to the text on screen is shown. */
function useCustomerSearch(businessId: string) {
  const [state, setState] = useState({ query: '', results: [] as CustomerRow[], searching: false });
  const showLatest = useLatestAnswer();
  const setQuery = (query: string) => {
    const hasText = query.trim() !== '';
    setState(({ results }) => ({ query, results: hasText ? results : [], searching: hasText }));
    const show = (results: CustomerRow[]) => setState({ query, results, searching: false });
    showLatest(hasText ? searchCustomers(businessId, query) : Promise.resolve([]), show, () => show([]));
  };
  return { ...state, setQuery };
}
