import { useState } from 'react';
import { askOnce, HOUR_MS } from '@/api/once';
import { createSalaireJusteCalculation, getMyEmployers, getSalaireJusteHistory } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { useReplies } from '@/ui/useReplies';
import { useSubmission } from '@/ui/useSubmission';
import { computeFairWage, type WageForm } from './fairWage';

const EMPTY: WageForm = {
  currentSalary: '',
  hoursPerDay: '8',
  hourlyValue: '',
  daysPerMonth: '26',
  lines: [],
};

export type WageCalculator = ReturnType<typeof useFairWage>;

/** The calculation, and those that the service keeps. */
export function useFairWage() {
  const { t } = useTranslation();
  const { busy, error, submit } = useSubmission();
  const { replies, loading, reload } = useReplies('fair-wage', {
    work: getMyEmployers,
    past: getSalaireJusteHistory,
  });
  const employers = replies.work?.employers ?? [];
  const [chosen, chooseEmployer] = useState<string | null>(null);
  const employerId = chosen ?? employers[0]?.id;
  const [form, setForm] = useState(EMPTY);
  const wage = computeFairWage(form);

  const save = () =>
    submit(async () => {
      if (!employerId || !wage.isComplete) return;
      const calculation = {
        businessId: employerId,
        currentMonthlySalary: wage.current,
        expenseLines: form.lines,
        hoursPerDay: wage.hoursPerDay,
        hourlyValue: wage.hourlyValue,
        daysPerMonth: wage.daysPerMonth,
      };
      const wish = {
        purpose: 'fair-wage',
        subject: employerId,
        content: JSON.stringify(calculation),
        lastsMs: HOUR_MS,
      };
      const reply = await askOnce(wish, (key) => createSalaireJusteCalculation(calculation, key));
      if (!reply.success) throw new Error(reply.errorMessage ?? t('inviteEmployee.genericError'));
      await reload();
    });

  return {
    loading,
    employers,
    employerId,
    chooseEmployer,
    form,
    change: (part: Partial<WageForm>) => setForm((typed) => ({ ...typed, ...part })),
    wage,
    history: replies.past?.calculations ?? [],
    busy,
    error,
    save,
  };
}
