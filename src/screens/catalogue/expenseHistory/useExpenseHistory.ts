import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { useSession } from '@/services/accounts/session';
import {
  categoryDisplayName,
  createExpenseCategory,
  getExpenseCategoriesByBusiness,
  renameExpenseCategory,
} from '@/services/catalogue/expenseCategories';
import {
  type ExpenseFilters,
  type ExpenseListEntry,
  getExpenses,
  updateExpenseCategory,
} from '@/services/catalogue/expenses';
import { showAnswer } from '@/ui/showAnswer';
import { usePulls } from '@/ui/useAfterPull';
import { useSubmission } from '@/ui/useSubmission';

const load = async (businessId: string, filters: ExpenseFilters) => ({
  expenses: await getExpenses(businessId, filters),
  categories: await getExpenseCategoriesByBusiness(businessId),
});

/** The expenses that the filters leave, and what files them under categories. */
export function useExpenseHistory() {
  const { t } = useTranslation();
  const { businessId, userId } = useSession();
  const { initialPeriod = 'ALL' } = useParams<'ExpenseHistory'>() ?? {};
  const [filters, setFilters] = useState<ExpenseFilters>({ search: '', period: initialPeriod });
  const [shown, setShown] = useState<Awaited<ReturnType<typeof load>> | null>(null);
  /** The expense whose categories are open. */
  const [filing, setFiling] = useState<string | null>(null);
  const { error, submit } = useSubmission();

  const pulls = usePulls();
  useFocusEffect(
    useCallback(() => showAnswer(load(businessId, filters), setShown), [businessId, filters, pulls]),
  );
  const reload = async () => setShown(await load(businessId, filters));

  const categories = shown?.categories ?? [];
  const nameOf = (category: (typeof categories)[number]) => categoryDisplayName(category, t);
  /** Categories are chosen by what is read on them: of two alike, the first. */
  const named = (name: string) => categories.find((category) => nameOf(category) === name);

  const file = async (expense: ExpenseListEntry, categoryId: string | null) => {
    await updateExpenseCategory(expense.id, categoryId, userId);
    setFiling(null);
    await reload();
  };

  return {
    loading: shown === null,
    expenses: shown?.expenses ?? [],
    categories,
    nameOf,
    filters,
    setFilters: (changes: ExpenseFilters) => setFilters({ ...filters, ...changes }),
    filing,
    toggleFiling: (expenseId: string) => setFiling(filing === expenseId ? null : expenseId),
    error,
    /** The category that the expense has already is taken off. */
    choose: (expense: ExpenseListEntry, name: string) =>
      submit(() => file(expense, named(name)!.id === expense.category_id ? null : named(name)!.id)),
    rename: async (from: string, to: string) => {
      await renameExpenseCategory(businessId, named(from)!.id, to);
      await reload();
    },
    /** A name that is there already is that category: two alike could not be told apart. */
    add: async (expense: ExpenseListEntry, name: string) =>
      file(expense, (named(name) ?? (await createExpenseCategory(businessId, name))).id),
  };
}

export type ExpenseHistory = ReturnType<typeof useExpenseHistory>;
