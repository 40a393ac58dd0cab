import { ActivityIndicator, Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { SearchBar } from './fields';
import { Press } from './press';
import { surfaceStyle } from './shadow';
import { AText } from './text';
import { useAube } from './theme';

interface MapSearchProps {
  value: string;
  onChangeText: (text: string) => void;
  placeholder: string;
  searching?: boolean;
  found: FoundPlace[];
}

interface FoundPlace {
  name: string;
  /** Of its marker on the map. */
  color?: string;
  onPress: () => void;
}

/** A search over the top of a `MapCard`, with what it finds in a list under it. */
export function MapSearch({ searching = false, found, ...input }: MapSearchProps) {
  const { palette } = useAube();
  const surface = [{ backgroundColor: palette.white }, surfaceStyle(palette)];
  return (
    <View style={styles.area}>
      <SearchBar {...input} style={[styles.bar, surface]} />
      {searching && <ActivityIndicator size="small" color={palette.brand} style={styles.searching} />}
      {found.length > 0 && (
        <ScrollView keyboardShouldPersistTaps="handled" style={[styles.places, surface]}>
          {found.map(({ name, color, onPress }, index) => (
            <Press
              key={index}
              label={name}
              onPress={() => {
                Keyboard.dismiss();
                onPress();
              }}
              style={[styles.place, index > 0 && { borderTopWidth: 1, borderTopColor: palette.hairline }]}
            >
              {color && <View style={[styles.dot, { backgroundColor: color }]} />}
              <AText size="message" numberOfLines={color ? 1 : 2} style={{ flexShrink: 1 }}>
                {name}
              </AText>
            </Press>
          ))}
        </ScrollView>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  area: { position: 'absolute', top: 26, left: 32, right: 32 },
  bar: { marginTop: 0, marginHorizontal: 0, paddingRight: 44 },
  searching: { position: 'absolute', right: 16, top: 16 },
  places: { marginTop: 8, maxHeight: 260, borderRadius: 22 },
  place: {
    minHeight: 50,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingHorizontal: 18,
    paddingVertical: 10,
  },
  dot: { width: 12, height: 12, borderRadius: 6 },
});
