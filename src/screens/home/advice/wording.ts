import type { StoredObservation } from '@/engine';
import type { Language, Translate } from '@/i18n/translate';
import { formatChosenDay, formatDateLong } from '@/services/dates';
import type { AmountFormat } from '@/ui/useAmountFormat';

export interface Wording {
  title: string;
  message: string;
}

/** A fact of an observation as text; one that is missing or of another kind is empty. */
export function textOf({ payload }: StoredObservation, name: string): string {
  const value = payload?.[name];
  return typeof value === 'string' ? value : '';
}

export function numberOf({ payload }: StoredObservation, name: string): number {
  const value = payload?.[name];
  return typeof value === 'number' ? value : 0;
}

export const formatDueDate = (value: string, language: Language): string =>
  formatChosenDay(value, language, formatDateLong);

/** Enough of a number to know whose it is, not to call it over the shoulder. */
export function maskToFirstAndLastFour(phone: string | null | undefined): string {
  const digits = (phone ?? '').replace(/\s/g, '');
  return digits.length < 6 ? (phone ?? '') : `${digits.slice(0, 4)} •• ${digits.slice(-4)}`;
}

/** What an observation says to the user. */
export function formatObservation(
  observation: StoredObservation,
  t: Translate,
  language: Language,
  format: AmountFormat,
): Wording {
  const text = (name: string) => textOf(observation, name);
  const number = (name: string) => numberOf(observation, name);
  switch (observation.ruleId) {
    case 'RULE_RESTOCK':
      return {
        title: t('advice.restockTitle'),
        message: t(number('stock') > 0 ? 'advice.restockMessage' : 'advice.soldOutMessage', {
          stock: number('stock'),
          name: text('articleName'),
        }),
      };
    case 'RULE_DEBT_DUE': {
      const days = number('daysLate');
      const date = formatDueDate(text('dueDate'), language);
      const name = text('customerName');
      return {
        title: t('advice.debtDueTitle'),
        message:
          days > 0
            ? t('advice.debtDueMessageLate', { days, date, name })
            : t('advice.debtDueMessage', { date, name }),
      };
    }
    case 'RULE_TODAYS_SCHEDULE':
      return {
        title: t('advice.todaysScheduleTitle'),
        message: t('advice.todaysScheduleMessage', { count: number('count') }),
      };
    case 'RULE_CHANGE_DUE_REMINDER': {
      const count = number('count');
      const amount = format(number('total'));
      return {
        title: t('advice.changeDueTitle'),
        message:
          count > 1
            ? t('advice.changeDueMessage', { count, amount })
            : t('advice.changeDueMessageSingular', { amount }),
      };
    }
    case 'ROYAUME_BUSINESS_SLOWING':
      return { title: t('advice.royaumeSlowingTitle'), message: text('message') };
    case 'ROYAUME_BRANCH_INACTIVE':
      return { title: t('advice.royaumeBranchInactiveTitle'), message: text('message') };
    default:
      return { title: observation.ruleId, message: '' };
  }
}
