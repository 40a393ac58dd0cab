import { StyleSheet, View } from 'react-native';
import { Icon } from './icon';
import { icons } from './icons';
import { useAube } from './theme';

/** At the end of a choice of which only one counts; the choice itself is a `Press` with the role "radio". */
export function RadioMark({ selected }: { selected: boolean }) {
  const { palette } = useAube();
  return (
    <View
      style={[
        styles.mark,
        { borderColor: selected ? palette.brand : palette.border },
        selected && { backgroundColor: palette.brand },
      ]}
    >
      {selected && <Icon d={icons.check} color={palette.bg} size={14} stroke={3} />}
    </View>
  );
}

const styles = StyleSheet.create({
  mark: {
    width: 26,
    height: 26,
    borderRadius: 13,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
