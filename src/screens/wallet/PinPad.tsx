import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { surfaceStyle } from '@/ui/shadow';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

export const PIN_LENGTH = 6;

const PLACES = Array.from({ length: PIN_LENGTH }, (_, place) => place);
const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', null, '0', 'erase'] as const;

/** Below this height the last row of keys would not fit under what is withdrawn. */
const SHORT_PHONE = 720;

interface PinPadProps {
  /** The digits typed so far; they are never shown. */
  value: string;
  onChange: (value: string) => void;
  disabled?: boolean;
}

/** Where a secret code of six digits is typed. The screen keeps the value and says what happens at the sixth. */
export function PinPad({ value, onChange, disabled = false }: PinPadProps) {
  const { palette } = useAube();
  const isShort = useWindowDimensions().height < SHORT_PHONE;
  const press = (key: string) => {
    if (key === 'erase') onChange(value.slice(0, -1));
    else if (value.length < PIN_LENGTH) onChange(value + key);
  };
  return (
    <View style={styles.pad}>
      <View accessible aria-label={`${value.length} / ${PIN_LENGTH}`} style={styles.boxes}>
        {PLACES.map((place) => (
          <View
            key={place}
            style={[
              styles.box,
              {
                backgroundColor: palette.white,
                borderColor: place === value.length ? palette.brand : palette.border,
              },
            ]}
          >
            {place < value.length && <View style={[styles.dot, { backgroundColor: palette.ink }]} />}
          </View>
        ))}
      </View>
      <View style={[styles.keys, isShort && styles.lowKeys]}>
        {KEYS.map((key) =>
          key ? (
            <Press
              key={key}
              label={key === 'erase' ? 'Effacer' : key}
              repeats
              disabled={disabled}
              onPress={() => press(key)}
              style={[
                styles.key,
                isShort && styles.lowKey,
                { backgroundColor: palette.glassStrong },
                surfaceStyle(palette),
              ]}
            >
              {key === 'erase' ? (
                <Icon d={icons.backspace} color={palette.ink} size={26} />
              ) : (
                <AText w={600} size="amount">
                  {key}
                </AText>
              )}
            </Press>
          ) : (
            <View key="empty" style={[styles.key, isShort && styles.lowKey]} />
          ),
        )}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  pad: { alignItems: 'center', marginTop: 18, marginHorizontal: 20 },
  // Narrower than designed where the phone is.
  boxes: { flexDirection: 'row', maxWidth: '100%', gap: 8 },
  box: {
    width: 44,
    flexShrink: 1,
    height: 52,
    borderRadius: 14,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dot: { width: 12, height: 12, borderRadius: 6 },
  keys: { flexDirection: 'row', flexWrap: 'wrap', gap: 12, width: 300, maxWidth: '100%', marginTop: 22 },
  lowKeys: { rowGap: 8, marginTop: 14 },
  lowKey: { height: 48 },
  key: {
    flexBasis: '30%',
    flexGrow: 1,
    height: 60,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
