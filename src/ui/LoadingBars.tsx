import { View } from 'react-native';
import { useAube } from './theme';

/** Grey bars in the place of what is being loaded for the first time. */
export function LoadingBars({ count = 4, height = 76 }: { count?: number; height?: number }) {
  const { palette } = useAube();
  return (
    <View accessibilityRole="progressbar" aria-busy>
      {Array.from({ length: count }, (_, index) => (
        <View
          key={index}
          style={{
            height,
            marginTop: 10,
            marginHorizontal: 20,
            borderRadius: 22,
            backgroundColor: palette.hairline,
          }}
        />
      ))}
    </View>
  );
}
