import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Pill } from '@/ui/tags';
import { getTextScale } from '@/ui/text';
import { textSize } from '@/ui/tokens';
import { METHODS, methodLabel } from './payments';

type Method = (typeof METHODS)[number];

interface MethodPillsProps {
  chosen: Method;
  onChoose: (method: Method) => void;
  /** In a bar, which leaves the page its room. */
  inOneRow?: boolean;
}

/** By which means money was handed over. */
export function MethodPills({ chosen, onChoose, inOneRow }: MethodPillsProps) {
  const { t } = useTranslation();
  const { width } = useWindowDimensions();
  const labels = METHODS.map((method) => methodLabel(method, t));
  const letters = Math.min(
    textSize.message * getTextScale(),
    (width - BESIDE_LETTERS) / (labels.join('').length * LETTER),
  );
  return (
    <View accessibilityRole="radiogroup" style={inOneRow ? styles.row : styles.methods}>
      {METHODS.map((method, index) => (
        <Pill
          key={method}
          label={labels[index]!}
          selected={method === chosen}
          letters={inOneRow ? letters : undefined}
          onPress={() => onChoose(method)}
        />
      ))}
    </View>
  );
}

/** What a letter is wide, as a part of its height. */
const LETTER = 0.54;
const GAP = 5;
/** The edges of the screen and of the pills, and what lies between them. */
const BESIDE_LETTERS = 2 * 20 + METHODS.length * 2 * 5 + (METHODS.length - 1) * GAP;

const styles = StyleSheet.create({
  methods: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  row: { flexDirection: 'row', gap: GAP },
});
