import { useState } from 'react';
import { Image, View } from 'react-native';
import { initialOf } from '@/services/initial';
import { AText } from './text';
import { useAube } from './theme';
import { pictureGround } from './tokens';

interface LetterTileProps {
  name?: string | null;
  size: number;
}

/** The first letter of a name, where a picture would be. */
export function LetterTile({ name, size }: LetterTileProps) {
  const { palette } = useAube();
  return (
    <View
      style={{
        width: size,
        height: size,
        borderRadius: size * 0.3,
        alignItems: 'center',
        justifyContent: 'center',
        backgroundColor: palette.brandSoft,
      }}
    >
      <AText
        w={700}
        allowFontScaling={false}
        style={{ fontSize: Math.round(size * 0.42), color: palette.brand }}
      >
        {initialOf(name)}
      </AText>
    </View>
  );
}

/** A business's logo; one that can't be shown gives way to the letter. */
export function BusinessLogo({ name, logoUri, size }: LetterTileProps & { logoUri?: string | null }) {
  const [failed, setFailed] = useState(false);
  if (!logoUri || failed) return <LetterTile name={name} size={size} />;
  return (
    <Image
      source={{ uri: logoUri }}
      onError={() => setFailed(true)}
      style={{ width: size, height: size, borderRadius: size * 0.3, backgroundColor: pictureGround }}
    />
  );
}
