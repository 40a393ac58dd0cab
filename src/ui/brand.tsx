import { Text, View } from 'react-native';
import Svg, { Circle, Path, Rect } from 'react-native-svg';
import { useAube } from './theme';
import { outfit } from './tokens';

/** The emblem: goods that change hands under the sun. Its colours are the same in every theme. */
export function SorimoMark({ size = 34 }: { size?: number }) {
  return (
    <View accessible accessibilityRole="image" accessibilityLabel="Logo SORIMO">
      <Svg width={size} height={size} viewBox="0 0 300 300">
        <Rect width={300} height={300} rx={92} fill="#0F6E56" />
        <Path
          d="M187 91 A44 44 0 1 0 146 150"
          fill="none"
          stroke="#5DE0B8"
          strokeWidth={36}
          strokeLinecap="round"
        />
        <Path
          d="M146 150 A44 44 0 1 1 105 209"
          fill="none"
          stroke="#FFFFFF"
          strokeWidth={36}
          strokeLinecap="round"
        />
        <Circle cx={232} cy={72} r={21} fill="#FF8A5B" />
      </Svg>
    </View>
  );
}

/** The product's name in its own letters, which keep their size whatever the phone's font size. */
export function SorimoWord({ size = 19, spacing = 3 }: { size?: number; spacing?: number }) {
  const { palette } = useAube();
  const green = palette.mode === 'nuit' ? '#5DE0B8' : '#0F6E56';
  return (
    <View
      accessible
      accessibilityRole="header"
      accessibilityLabel="SORIMO"
      style={{ flexDirection: 'row', flexShrink: 0, marginEnd: 2 }}
    >
      {[...'SORIMO'].map((letter, index) => (
        <Text
          key={index}
          allowFontScaling={false}
          style={{
            fontFamily: outfit(700),
            fontSize: size,
            lineHeight: Math.round(size * 1.25),
            includeFontPadding: false,
            marginEnd: index < 5 ? spacing : 0,
            color: index === 0 || index === 3 ? green : palette.ink,
          }}
        >
          {letter}
        </Text>
      ))}
    </View>
  );
}
