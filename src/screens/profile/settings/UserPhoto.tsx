import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { Avatar } from '@/ui/badges';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { useAube } from '@/ui/theme';
import type { PhotoChange } from '@/ui/usePhotoChange';

interface UserPhotoProps {
  name: string;
  photoUri: string | null;
  photo: PhotoChange;
  size: number;
}

/** The user's picture; a press chooses another. */
export function UserPhoto({ name, photoUri, photo, size }: UserPhotoProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  return (
    <Press label={t('settings.v2.changePhoto')} disabled={photo.busy} onPress={photo.pick}>
      <Avatar name={name || null} photoUri={photoUri} index={1} size={size} />
      <View style={[styles.badge, { backgroundColor: palette.brand, borderColor: palette.bg }]}>
        {photo.busy ? (
          <ActivityIndicator size="small" color={palette.bg} />
        ) : (
          <Icon d={icons.camera} color={palette.bg} size={14} stroke={2.2} />
        )}
      </View>
    </Press>
  );
}

const styles = StyleSheet.create({
  badge: {
    position: 'absolute',
    right: -4,
    bottom: -2,
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 2,
    alignItems: 'center',
    justifyContent: 'center',
  },
});
