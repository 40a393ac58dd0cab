import { useEffect, useState } from 'react';
import { ActivityIndicator } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getUserById, updateUserPhoto } from '@/services/accounts/users';
import { AubeHeader } from '@/ui/header';
import { AubeScreen } from '@/ui/screen';
import { useAube } from '@/ui/theme';
import { usePhotoChange } from '@/ui/usePhotoChange';
import { useRecords } from '@/ui/useRecords';
import { PersonEditor } from './PersonEditor';
import { SettingsMenu } from './SettingsMenu';

/** The user's own record, the app's preferences, and the way out. */
export function SettingsScreen() {
  const params = useParams<'Settings'>();
  const { userId } = params;
  const navigation = useNavigation();
  const { t } = useTranslation();
  const { palette } = useAube();
  const { data: user, reload } = useRecords(`user:${userId}`, () => getUserById(userId));
  const photo = usePhotoChange({ kind: 'profile', save: (uri) => updateUserPhoto(userId, uri), reload });
  const [editing, setEditing] = useState<'profile' | 'phone' | null>(null);
  // Also of a screen that is open already.
  useEffect(() => {
    if (params.edit) setEditing(params.edit);
  }, [params]);

  if (!user) {
    return (
      <AubeScreen>
        <AubeHeader title={t('settings.title')} screen="Settings" />
        <ActivityIndicator size="large" color={palette.brand} style={{ flex: 1 }} />
      </AubeScreen>
    );
  }
  return (
    <AubeScreen>
      {editing ? (
        <PersonEditor
          user={user}
          photo={photo}
          startsWithPhone={editing === 'phone'}
          reload={reload}
          onClose={() => setEditing(null)}
          onPhoneChanged={params.leadsBack ? navigation.goBack : undefined}
        />
      ) : (
        <SettingsMenu user={user} photo={photo} reload={reload} onEdit={setEditing} />
      )}
    </AubeScreen>
  );
}
