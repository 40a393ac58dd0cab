import { readNumber } from '@/ui/readNumber';
import { readAmount } from '@/ui/typedAmounts';

/** What one working day costs the employee, such as the way there. */
export interface ExpenseLine {
  label: string;
  amount: number;
}

/** The calculation as it is typed. */
export interface WageForm {
  currentSalary: string;
  hoursPerDay: string;
  hourlyValue: string;
  daysPerMonth: string;
  lines: ExpenseLine[];
}

/** The wage that pays for the days of a month, with what each of them costs. */
export function computeFairWage({ currentSalary, lines, ...typed }: WageForm) {
  const hoursPerDay = readNumber(typed.hoursPerDay) ?? 0;
  const daysPerMonth = readNumber(typed.daysPerMonth) ?? 0;
  const hourlyValue = readAmount(typed.hourlyValue) ?? 0;
  const expenses = lines.reduce((sum, { amount }) => sum + amount, 0);
  return {
    hoursPerDay,
    daysPerMonth,
    hourlyValue,
    /** Null when nothing was typed. */
    current: currentSalary === '' ? null : (readAmount(currentSalary) ?? 0),
    fair: (expenses + hoursPerDay * hourlyValue) * daysPerMonth,
    isComplete: lines.length > 0 && hoursPerDay > 0 && hourlyValue > 0 && daysPerMonth > 0,
  };
}
