import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import type { UserRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { PasswordSheet } from '@/screens/accounts/PasswordSheet';
import { useSyncStatus } from '@/sync/status';
import { IconBadge } from '@/ui/badges';
import { LinkText, OutlineButton } from '@/ui/buttons';
import { CurrencySheet } from '@/ui/CurrencySheet';
import { useCurrency } from '@/ui/displayCurrency';
import { FieldError } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { GlassCard, useScrollEnd } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import type { PhotoChange } from '@/ui/usePhotoChange';
import { LanguageSheet } from './LanguageSheet';
import { maskToOuterPairs } from './maskToOuterPairs';
import { ScrollHint, useScrollHint } from './ScrollHint';
import { SignOutSheet } from './SignOutSheet';
import { SyncSheet } from './SyncSheet';
import { UserPhoto } from './UserPhoto';
import { useFullResync } from './useFullResync';
import { useHiddenEntry } from './useHiddenEntry';

interface SettingsMenuProps {
  user: UserRow;
  photo: PhotoChange;
  reload: () => Promise<void>;
  onEdit: (what: 'profile' | 'phone') => void;
}

type OpenSheet = 'password' | 'language' | 'currency' | 'sync' | 'signOut' | null;

export function SettingsMenu({ user, photo, reload, onEdit }: SettingsMenuProps) {
  const { businessId, userId } = useParams<'Settings'>();
  const { t, language } = useTranslation();
  const { palette, mode } = useAube();
  const navigation = useNavigation();
  const currency = useCurrency();
  const sync = useSyncStatus();
  const settings = useBusinessPermission(businessId, userId, 'PARAMETRES_GERER');
  const shop = useBusinessPermission(businessId, userId, 'BOUTIQUE_GERER');
  const resync = useFullResync(businessId, userId);
  const tapName = useHiddenEntry(() => navigation.navigate('AdminLogin', { userId }));
  const { hinted, ...scroll } = useScrollHint();
  const scrollEnd = useScrollEnd();
  const [sheet, setSheet] = useState<OpenSheet>(null);
  const close = () => setSheet(null);
  const hasPassword = Boolean(user.password_hash);

  const syncLine = sync.blocked
    ? t('settings.v2.syncBlockedSub', { count: sync.blocked })
    : sync.pending
      ? t('settings.v2.syncPendingSub', { count: sync.pending })
      : t('settings.v2.syncAllSent');

  return (
    <>
      <AubeHeader title={t('settings.title')} screen="Settings" />
      <View style={{ flex: 1 }}>
        <ScrollView {...scroll} contentContainerStyle={{ paddingBottom: scrollEnd }}>
          <GlassCard pad={[16, 16]} style={styles.head}>
            <UserPhoto name={user.first_name} photoUri={user.photo_uri} photo={photo} size={64} />
            <View style={{ flex: 1, gap: 2 }}>
              <View onStartShouldSetResponder={tapName}>
                <AText w={700} size="lead" numberOfLines={1}>
                  {user.first_name || t('settings.nameNotSet')}
                </AText>
              </View>
              {user.city ? (
                <AText size="detail" style={{ color: palette.muted }}>
                  {user.city}
                </AText>
              ) : null}
              {user.pseudo ? (
                <AText size="caption" style={{ color: palette.muted }}>
                  {`${t('settings.v2.userIdLabel')} : ${user.pseudo}`}
                </AText>
              ) : null}
            </View>
            <LinkText
              label={t('settings.v2.modify')}
              color={palette.brand}
              onPress={() => onEdit('profile')}
            />
          </GlassCard>
          <View style={{ marginHorizontal: 26 }}>
            <FieldError>{photo.message}</FieldError>
          </View>

          <SectionLabel>{t('settings.v2.account')}</SectionLabel>
          <ListCard mt={6}>
            <ListRow
              title={t('settings.v2.phone')}
              subtitle={maskToOuterPairs(user.phone_number) || user.phone_number}
              onPress={() => onEdit('phone')}
            />
            <ListRow
              title={t('settings.passwordLabel')}
              subtitle={hasPassword ? '••••••••' : t('settings.passwordNotSet')}
              onPress={() => setSheet('password')}
            />
          </ListCard>

          {(settings.allowed || shop.allowed) && (
            <>
              <SectionLabel>{t('settings.v2.commerce')}</SectionLabel>
              <ListCard mt={6}>
                <ListRow
                  picture={<IconBadge d={icons.pin} tone="orange" size={42} />}
                  title={t('settings.v2.locate')}
                  subtitle={user.latitude === null ? null : t('settings.v2.locateDone')}
                  onPress={() =>
                    navigation.navigate('LocationPicker', { businessId, userId, mode: 'personal' })
                  }
                />
                <ListRow
                  picture={<IconBadge d={icons.shop} size={42} />}
                  title={t('settings.v2.businessProfile')}
                  onPress={() => navigation.navigate('BusinessProfile', { businessId, userId })}
                />
                <ListRow
                  picture={<IconBadge d={icons.people} tone="blue" size={42} />}
                  title={t('settings.v2.employeeSpace')}
                  onPress={() => navigation.navigate('PendingInvitations')}
                />
              </ListCard>
            </>
          )}

          <SectionLabel>{t('settings.v2.app')}</SectionLabel>
          <ListCard mt={6}>
            <ListRow
              picture={<IconBadge d={icons.eye} tone="amber" size={42} />}
              title={t('appearance.title')}
              subtitle={t(`appearance.${mode}`)}
              onPress={() => navigation.navigate('Appearance')}
            />
            <ListRow
              picture={<IconBadge d={icons.message} tone="blue" size={42} />}
              title={t('settings.v2.language')}
              subtitle={language === 'fr' ? t('settings.languageFrench') : 'English'}
              onPress={() => setSheet('language')}
            />
            <ListRow
              picture={<IconBadge d={icons.cash} size={42} />}
              title={t('settings.displayCurrency')}
              subtitle={currency.code}
              onPress={() => setSheet('currency')}
            />
            <ListRow
              picture={<IconBadge d={icons.arrowDown} tone="orange" size={42} />}
              title={t('settings.v2.syncState')}
              subtitle={syncLine}
              wraps
              onPress={() => setSheet('sync')}
            />
            <ListRow
              picture={<IconBadge d={icons.refresh} size={42} />}
              title={t('settings.v2.resync')}
              subtitle={resync.line}
              end={resync.spinner}
              wraps
              disabled={resync.running}
              onPress={resync.start}
            />
          </ListCard>
          <OutlineButton
            danger
            label={t('settings.logout')}
            onPress={() => setSheet('signOut')}
            style={{ marginHorizontal: 20, marginTop: 24 }}
          />
        </ScrollView>
        {hinted && <ScrollHint />}
      </View>

      {sheet === 'password' && (
        <PasswordSheet
          visible
          userId={userId}
          title={t('settings.passwordLabel')}
          hasPassword={hasPassword}
          onClose={close}
          onSaved={() => {
            close();
            void reload();
          }}
        />
      )}
      <LanguageSheet visible={sheet === 'language'} userId={userId} onClose={close} />
      <CurrencySheet
        visible={sheet === 'currency'}
        value={currency.code}
        title={t('settings.displayCurrency')}
        hint={t('settings.displayCurrencyHint')}
        onSelect={currency.setCode}
        onClose={close}
      />
      {sheet === 'sync' && <SyncSheet onClose={close} />}
      <SignOutSheet
        visible={sheet === 'signOut'}
        user={user}
        onClose={close}
        onCorrectNumber={() => onEdit('phone')}
      />
    </>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 16 },
});
