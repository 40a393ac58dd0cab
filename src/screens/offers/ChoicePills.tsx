import { StyleSheet, View } from 'react-native';
import { Pill } from '@/ui/tags';

interface ChoicePillsProps<Value extends string> {
  choices: readonly { value: Value; label: string }[];
  chosen: Value | null;
  onChoose: (value: Value) => void;
}

/** One of a few, side by side. */
export const ChoicePills = <Value extends string>({ choices, chosen, onChoose }: ChoicePillsProps<Value>) => (
  <View style={styles.row}>
    {choices.map(({ value, label }) => (
      <Pill key={value} label={label} selected={value === chosen} onPress={() => onChoose(value)} />
    ))}
  </View>
);

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
