import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { StoredCalculation } from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import { useBackKey } from '@/navigation/useBackKey';
import { formatDateNumeric } from '@/services/dates';
import { AmountField } from '@/ui/AmountField';
import { HeroButton, LinkText } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { Field } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { LoadingBars } from '@/ui/LoadingBars';
import { Press } from '@/ui/press';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { FilterRow, Pill } from '@/ui/tags';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { readAmount } from '@/ui/typedAmounts';
import { useNextKey } from '@/ui/useNextKey';
import type { ExpenseLine } from './fairWage';
import { useFairWage, type WageCalculator } from './useFairWage';
import { useWageFormat } from './useWageFormat';

/** Works out the wage that covers what working costs, and what the time is worth. */
export function SalaireJusteScreen() {
  const calculator = useFairWage();
  const [adding, setAdding] = useState(false);
  const [draft, setDraft] = useState(NO_EXPENSE);
  useBackKey(adding ? () => setAdding(false) : null);
  if (!adding) return <Calculator {...calculator} onAddLine={() => setAdding(true)} />;
  return (
    <ExpenseForm
      draft={draft}
      onChange={(part) => setDraft({ ...draft, ...part })}
      onAdd={(line) => {
        calculator.change({ lines: [...calculator.form.lines, line] });
        setDraft(NO_EXPENSE);
        setAdding(false);
      }}
      onClose={() => setAdding(false)}
    />
  );
}

function Calculator(calculator: WageCalculator & { onAddLine: () => void }) {
  const { loading, employers, wage, history, busy, error, save } = calculator;
  const { t } = useTranslation();
  const { palette } = useAube();
  const canSave = employers.length > 0 && wage.isComplete;
  return (
    <AubeScreen>
      <AubeHeader title={t('salaireJuste.title')} screen="SalaireJuste" />
      <FormFrame
        error={error}
        bar={canSave && <HeroButton label={t('salaireJuste.saveButton')} loading={busy} onPress={save} />}
      >
        {loading ? (
          <LoadingBars count={2} height={150} />
        ) : (
          <>
            <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
              {t('salaireJuste.subtitle')}
            </AText>
            {employers.length > 0 ? (
              <WageForm {...calculator} />
            ) : (
              <EmptyList>{t('salaireJuste.noEmployerYet')}</EmptyList>
            )}
            {history.length > 0 && <History calculations={history} />}
          </>
        )}
      </FormFrame>
    </AubeScreen>
  );
}

function WageForm({
  employers,
  employerId,
  chooseEmployer,
  form,
  change,
  wage,
  onAddLine,
}: WageCalculator & { onAddLine: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { currency, money } = useWageFormat();
  const next = useNextKey(['hours', 'days', 'value', 'salary'], false);
  return (
    <>
      <SectionLabel>{t('salaireJuste.employerLabel')}</SectionLabel>
      <FilterRow>
        {employers.map(({ id, business_name }) => (
          <Pill
            key={id}
            label={business_name}
            selected={id === employerId}
            onPress={() => chooseEmployer(id)}
          />
        ))}
      </FilterRow>
      <GlassCard pad={[6, 16, 16]} mt={4}>
        <Field
          label={t('salaireJuste.hoursPerDayLabel')}
          selectTextOnFocus
          keyboardType="decimal-pad"
          value={form.hoursPerDay}
          onChangeText={(hoursPerDay) => change({ hoursPerDay })}
          {...next('hours')}
        />
        <Field
          label={t('salaireJuste.daysPerMonthLabel')}
          selectTextOnFocus
          keyboardType="decimal-pad"
          value={form.daysPerMonth}
          onChangeText={(daysPerMonth) => change({ daysPerMonth })}
          {...next('days')}
        />
        <AmountField
          label={t('salaireJuste.hourlyValueLabel', { currency })}
          placeholder="400"
          value={form.hourlyValue}
          onChangeText={(hourlyValue) => change({ hourlyValue })}
          {...next('value')}
        />
        <AmountField
          label={t('salaireJuste.currentSalaryLabel', { currency })}
          placeholder="45000"
          value={form.currentSalary}
          onChangeText={(currentSalary) => change({ currentSalary })}
          {...next('salary')}
        />
      </GlassCard>
      <SectionLabel>{t('salaireJuste.expensesQuestionLabel')}</SectionLabel>
      <ListCard mt={6}>
        {form.lines.map((line, index) => (
          <View key={index} style={styles.line}>
            <View style={{ flex: 1 }}>
              <AText w={600} size="item">
                {line.label}
              </AText>
              <AText size="detail" style={{ color: palette.muted }}>
                {money(line.amount)}
              </AText>
            </View>
            <Press
              label={`${t('common.delete')} ${line.label}`}
              onPress={() => change({ lines: form.lines.filter((_, other) => other !== index) })}
              style={styles.remove}
            >
              <Icon d={icons.trash} color={palette.red.accent} size={22} />
            </Press>
          </View>
        ))}
        <Press label={t('salaireJuste.addExpenseButton')} onPress={onAddLine} style={styles.line}>
          <Icon d={icons.plus} color={palette.brand} size={22} stroke={2.2} />
          <AText w={600} size="body" style={{ color: palette.brand }}>
            {t('salaireJuste.addExpenseButton')}
          </AText>
        </Press>
      </ListCard>
      {wage.isComplete && <Result {...wage} />}
    </>
  );
}

function Result({ fair, current }: WageCalculator['wage']) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { money } = useWageFormat();
  const gap = fair - (current ?? 0);
  return (
    <GlassCard>
      <AText size="message" style={{ color: palette.muted }}>
        {t('salaireJuste.resultLabel')}
      </AText>
      <AText w={700} size="headline" style={{ color: palette.brand }}>
        {money(fair)}
      </AText>
      {current !== null && (
        <>
          <AText
            w={600}
            size="item"
            style={{ marginTop: 12, color: gap > 0 ? palette.red.accent : palette.brand }}
          >
            {gap > 0 ? t('salaireJuste.underpaidTitle', { gap: money(gap) }) : t('salaireJuste.fairTitle')}
          </AText>
          <AText size="message" style={{ marginTop: 4, lineHeight: 21 }}>
            {t(gap > 0 ? 'salaireJuste.underpaidBody' : 'salaireJuste.fairBody')}
          </AText>
        </>
      )}
    </GlassCard>
  );
}

function History({ calculations }: { calculations: StoredCalculation[] }) {
  const { money } = useWageFormat();
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <>
      <SectionLabel>{t('salaireJuste.historyTitle')}</SectionLabel>
      <ListCard mt={6}>
        {calculations.map((calculation) => (
          <View key={calculation.id} accessible style={styles.line}>
            <View style={{ flex: 1 }}>
              <AText w={600} size="item">
                {calculation.business_name}
              </AText>
              <AText size="detail" style={{ color: palette.muted }}>
                {formatDateNumeric(calculation.created_at)}
              </AText>
            </View>
            <AText w={600} size="message" style={{ color: palette.brand }}>
              {`${money(calculation.computed_fair_monthly_wage)}/mois`}
            </AText>
          </View>
        ))}
      </ListCard>
    </>
  );
}

const NO_EXPENSE = { label: '', amount: '' };

interface ExpenseFormProps {
  draft: typeof NO_EXPENSE;
  onChange: (part: Partial<typeof NO_EXPENSE>) => void;
  onAdd: (line: ExpenseLine) => void;
  onClose: () => void;
}

function ExpenseForm({ draft, onChange, onAdd, onClose }: ExpenseFormProps) {
  const { t } = useTranslation();
  const { currency } = useWageFormat();
  const label = draft.label.trim();
  const amount = readAmount(draft.amount) ?? 0;
  const canAdd = label !== '' && amount > 0;
  const add = () => onAdd({ label, amount });
  const next = useNextKey(['label', 'amount'], canAdd && add);
  return (
    <AubeScreen>
      <AubeHeader title={t('salaireJuste.addExpenseModalTitle')} screen="SalaireJuste" onBack={onClose} />
      <FormFrame
        bar={
          <>
            <HeroButton label={t('salaireJuste.addButton')} disabled={!canAdd} onPress={add} />
            <View style={{ marginTop: 16 }}>
              <LinkText label={t('salaireJuste.cancelButton')} onPress={onClose} />
            </View>
          </>
        }
      >
        <GlassCard pad={[6, 16, 16]}>
          <Field
            label={t('salaireJuste.expenseLabelPlaceholder')}
            value={draft.label}
            onChangeText={(text) => onChange({ label: text })}
            autoFocus
            {...next('label')}
          />
          <AmountField
            label={t('salaireJuste.expenseAmountPlaceholder', { currency })}
            value={draft.amount}
            onChangeText={(text) => onChange({ amount: text })}
            {...next('amount')}
          />
        </GlassCard>
      </FormFrame>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  subtitle: { marginHorizontal: 26, marginTop: 14, lineHeight: 21 },
  line: { minHeight: 58, paddingVertical: 8, flexDirection: 'row', alignItems: 'center', gap: 12 },
  remove: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
});
