import { useTranslation } from '@/i18n/I18nProvider';
import { FilterChip, FilterRow } from './tags';

const PERIODS = {
  ALL: 'expenseHistory.periodAll',
  TODAY: 'dashboard.periodToday',
  WEEK: 'dashboard.periodWeek',
  MONTH: 'dashboard.periodMonth',
} as const;

type Period = keyof typeof PERIODS;

/** The periods by which a history is narrowed. */
export function PeriodFilter({ period, onChange }: { period?: Period; onChange: (period: Period) => void }) {
  const { t } = useTranslation();
  return (
    <FilterRow>
      {(Object.keys(PERIODS) as Period[]).map((name) => (
        <FilterChip
          key={name}
          label={t(PERIODS[name])}
          selected={name === period}
          onPress={() => onChange(name)}
        />
      ))}
    </FilterRow>
  );
}
