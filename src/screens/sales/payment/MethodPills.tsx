import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Pill } from '@/ui/tags';
import { METHODS, methodLabel } from './payments';

type Method = (typeof METHODS)[number];

/** By which means money was handed over. */
export function MethodPills({ chosen, onChoose }: { chosen: Method; onChoose: (method: Method) => void }) {
  const { t } = useTranslation();
  return (
    <View accessibilityRole="radiogroup" style={styles.methods}>
      {METHODS.map((method) => (
        <Pill
          key={method}
          label={methodLabel(method, t)}
          selected={method === chosen}
          onPress={() => onChoose(method)}
        />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  methods: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
