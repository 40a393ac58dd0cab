import { StyleSheet, View } from 'react-native';
import { Press } from './press';
import { useAube } from './theme';

interface ToggleProps {
  label: string;
  value: boolean;
  disabled?: boolean;
  onValueChange: (value: boolean) => void;
}

/** Turns something on or off: a pill whose knob lies right and on green when it is on. */
export function Toggle({ label, value, disabled = false, onValueChange }: ToggleProps) {
  const { palette } = useAube();
  return (
    <Press
      role="switch"
      aria-checked={value}
      label={label}
      disabled={disabled}
      onPress={() => onValueChange(!value)}
      style={[styles.touch, disabled && styles.disabled]}
    >
      <View style={[styles.pill, { backgroundColor: value ? palette.brand : palette.border2 }]}>
        <View style={[styles.knob, value && styles.on]} />
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  touch: { width: 52, height: 48, alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.5 },
  pill: { width: 50, height: 30, borderRadius: 15, padding: 3 },
  knob: { width: 24, height: 24, borderRadius: 12, backgroundColor: '#FFFFFF' },
  on: { marginLeft: 20 },
});
