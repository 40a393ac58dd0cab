import { StyleSheet, View } from 'react-native';
import { AText } from './text';
import { useAube } from './theme';

export interface RefundRuleTexts {
  /** Nothing where the rule is not known. */
  title?: string;
  text: string;
  isBad?: boolean;
}

/** What happens to the deposit in one case: green when all of it comes back. */
export function RefundRule({ title, text, isBad = false }: RefundRuleTexts) {
  const { palette } = useAube();
  const [backgroundColor, color] = isBad
    ? [palette.red.bg, palette.red.accent]
    : [palette.brandSoft, palette.brand];
  return (
    <View style={[styles.rule, { backgroundColor }]}>
      {title && (
        <AText w={700} size="detail" style={{ color }}>
          {title}
        </AText>
      )}
      <AText size="detail" style={{ color }}>
        {text}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  rule: { marginTop: 10, borderRadius: 16, paddingVertical: 11, paddingHorizontal: 14, gap: 4 },
});
