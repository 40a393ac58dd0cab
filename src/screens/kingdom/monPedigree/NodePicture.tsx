/*
 * Draws a circle of a given size with either a photo or initials in it. The initials stand in when
 * there is no photo address and when the photo could not be loaded.
 */
import { useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import { initialsOf } from '@/services/initial';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

interface NodePictureProps {
  name: string;
  photoUri: string | null;
  isRoot: boolean;
  size: number;
  ring?: boolean;
}

/** The photo of a person or a business, or its initials; the same colours in every theme. */
export function NodePicture({ name, photoUri, isRoot, size, ring = false }: NodePictureProps) {
  const { palette } = useAube();
  // Holds the address that failed rather than a yes or no, so a new photoUri gets its own attempt
  // without any reset.
  const [failed, setFailed] = useState<string | null>(null);
  const circle = [{ width: size, height: size, borderRadius: size / 2 }, ring && styles.ring];
  if (photoUri && photoUri !== failed) {
    return <Image source={{ uri: photoUri }} onError={() => setFailed(photoUri)} style={circle} />;
  }
  // The letters follow the circle: a size of 52 gives 17.68, rounded to 18, and 68 gives 23. Font
  // scaling is off because the circle would not grow with them.
  return (
    <View style={[circle, styles.initials, { backgroundColor: isRoot ? palette.hero.colors[0] : '#E6F1FB' }]}>
      <AText
        w={700}
        allowFontScaling={false}
        style={{ fontSize: Math.round(size * 0.34), color: isRoot ? '#FFFFFF' : '#0F6E56' }}
      >
        {initialsOf(name)}
      </AText>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: { borderWidth: 2, borderColor: '#FFFFFF' },
  initials: { alignItems: 'center', justifyContent: 'center' },
});
