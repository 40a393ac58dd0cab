import { StyleSheet, View } from 'react-native';
import { Icon } from './icon';
import { icons } from './icons';
import { useAube } from './theme';

interface CheckMarkProps {
  checked: boolean;
  /** Of the empty box, where it has to stand out. */
  edge?: string;
}

/** Beside something that can be ticked, which itself is a `Press` with the role "checkbox". */
export function CheckMark({ checked, edge }: CheckMarkProps) {
  const { palette } = useAube();
  return (
    <View
      style={[
        styles.box,
        { borderColor: checked ? palette.brand : (edge ?? palette.border2) },
        checked && { backgroundColor: palette.brand },
      ]}
    >
      {checked && <Icon d={icons.check} color={palette.bg} size={16} stroke={3} />}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    width: 26,
    height: 26,
    borderRadius: 8,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
