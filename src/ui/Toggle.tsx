import { Switch, type SwitchProps } from 'react-native';
import { useAube } from './theme';

type ToggleProps = Pick<SwitchProps, 'value' | 'disabled' | 'onValueChange'> & { label: string };

/** Turns something on or off. */
export function Toggle({ label, ...toggle }: ToggleProps) {
  const { palette } = useAube();
  return (
    <Switch
      accessibilityLabel={label}
      trackColor={{ true: palette.brand, false: palette.border2 }}
      thumbColor="#FFFFFF"
      {...toggle}
    />
  );
}
