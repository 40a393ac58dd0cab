/*
 * Shows a quantity between two round buttons and reports each press through `onChange`. It keeps
 * no number of its own, so the figure changes only when the caller passes a new `quantity`.
 */
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Icon } from './icon';
import { icons } from './icons';
import { Press } from './press';
import { AText } from './text';
import { useAube } from './theme';

interface QuantityStepperProps {
  /** What is counted, for screen readers. */
  name: string;
  quantity: number;
  /** Where "−" stops. */
  least?: number;
  onChange: (quantity: number) => void;
}

/** A number between "−" and "+". */
export function QuantityStepper({ name, quantity, least = 0, onChange }: QuantityStepperProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // Builds one button around the value it would lead to. `next` is held at `least` or above: at 0
  // with the default floor, a press on "−" still calls `onChange`, with 0 again. "+" has no
  // ceiling.
  const step = (icon: string, label: string, next: number) => (
    <Press
      repeats
      label={`${label}, ${name}`}
      hitSlop={4}
      onPress={() => onChange(Math.max(least, next))}
      style={[styles.step, { backgroundColor: palette.brandSoft }]}
    >
      <Icon d={icon} color={palette.brand} size={18} stroke={2.4} />
    </Press>
  );
  return (
    <View style={styles.row}>
      {step(icons.minus, t('boutique.less'), quantity - 1)}
      <AText w={700} size="item" style={styles.quantity}>
        {String(quantity)}
      </AText>
      {step(icons.plus, t('boutique.more'), quantity + 1)}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center' },
  step: { width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center' },
  quantity: { minWidth: 42, textAlign: 'center' },
});
