import { useEffect, useState } from 'react';
import { ActivityIndicator, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { MapMarker } from '@/platform/map';
import type { GeoPoint } from '@/platform/mapTypes';
import { findPosition } from '@/platform/position';
import { getBusinessById, updateBusinessLocation } from '@/services/accounts/businesses';
import { getUserById, updateUserLocation } from '@/services/accounts/users';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, LinkText } from '@/ui/buttons';
import { friendlyError } from '@/ui/friendlyError';
import { Glyph } from '@/ui/glyph';
import { AubeHeader } from '@/ui/header';
import { MapCard } from '@/ui/MapCard';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useRecords } from '@/ui/useRecords';
import { useSubmitGuard } from '@/ui/useSubmitGuard';

const DEFAULT_POINT: GeoPoint = { latitude: 6.3703, longitude: 2.3912 };

/** Puts a pin on a map: where the business is, or where the user is now. */
export function LocationPickerScreen() {
  const { businessId, userId, mode = 'business' } = useParams<'LocationPicker'>();
  const personal = mode === 'personal';
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { tellSuccess, tellFailure } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const [pin, setPin] = useState<GeoPoint | null>(null);
  const [saving, setSaving] = useState(false);

  useEffect(() => {
    let left = false;
    setPin(null);
    void startPoint(personal ? () => getUserById(userId) : () => getBusinessById(businessId)).then(
      (point) => !left && setPin(point),
    );
    return () => {
      left = true;
    };
  }, [businessId, userId, personal]);

  const save = ({ latitude, longitude }: GeoPoint) =>
    guard(async () => {
      setSaving(true);
      try {
        if (personal) await updateUserLocation(userId, latitude, longitude);
        else await updateBusinessLocation(businessId, latitude, longitude);
        await tellSuccess('Position enregistrée', 'Votre position a bien été enregistrée avec succès.');
        if (navigation.isFocused()) navigation.goBack();
      } catch (failure) {
        await tellFailure(friendlyError(failure));
      } finally {
        setSaving(false);
      }
    });

  return (
    <AubeScreen>
      <AubeHeader
        title={t(personal ? 'locationPicker.titlePersonal' : 'locationPicker.title')}
        screen="LocationPicker"
      />
      {pin ? (
        <>
          <AText style={{ marginHorizontal: 26, marginTop: 14, fontSize: 16, color: palette.muted }}>
            {personal ? t('locationPicker.subtitlePersonal') : "Touchez la carte pour déplacer l'épingle"}
          </AText>
          <MapCard center={pin} zoom={15} onPress={personal ? undefined : setPin}>
            <MapMarker at={pin} anchor="bottom">
              <Glyph name="location" size={40} color="#E63946" />
            </MapMarker>
          </MapCard>
          <BottomBar>
            <HeroButton
              label={t('locationPicker.confirmButton')}
              loading={saving}
              onPress={() => save(pin)}
            />
            {personal && <PlaceBusiness />}
          </BottomBar>
        </>
      ) : (
        <ActivityIndicator size="large" color={palette.brand} style={{ flex: 1 }} />
      )}
    </AubeScreen>
  );
}

/** Whoever looks for the shop's place and has come to their own. */
function PlaceBusiness() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { businessId, userId } = useParams<'LocationPicker'>();
  const { allowed } = useBusinessPermission(businessId, userId, 'PARAMETRES_GERER');
  const { data: business } = useRecords(`business:${businessId}`, () => getBusinessById(businessId));
  if (!allowed || !business || business.latitude !== null) return null;
  return (
    <View style={{ marginTop: 16 }}>
      <LinkText
        label={t('locationPicker.placeBusiness')}
        color={palette.brand}
        onPress={() => navigation.navigate('LocationPicker', { businessId, userId, mode: 'business' })}
      />
    </View>
  );
}

interface StoredPlace {
  latitude?: number | null;
  longitude?: number | null;
}

/** Where the phone is; when it can't tell, what was stored before. */
async function startPoint(readStored: () => Promise<StoredPlace | null>): Promise<GeoPoint> {
  const fix = await findPosition('best');
  if (fix.outcome === 'found') return fix.point;
  const { latitude, longitude } = (await readStored().catch(() => null)) ?? {};
  return latitude == null || longitude == null ? DEFAULT_POINT : { latitude, longitude };
}
