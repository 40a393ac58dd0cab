/*
 * Finds a starting point for a pin, lets it be confirmed and stores it for the business or for the
 * user. The phone's position goes first, then the stored place, then a default point. A start can
 * carry a doubt, and confirming such a start looks again instead of saving. In business mode a tap
 * on the map sets a chosen point, which overrides the start and carries no doubt. In personal mode
 * the map can't be tapped, so the pin is where the start says.
 */
import { useEffect, useEffectEvent, useState } from 'react';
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
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useRecords } from '@/ui/useRecords';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { useTellRoughPlace } from '@/ui/useTellRoughPlace';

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
  const tellRoughPlace = useTellRoughPlace();
  const [start, setStart] = useState<Start | null>(null);
  /** Where the pin was put by hand. */
  const [chosen, setChosen] = useState<GeoPoint | null>(null);
  // While this is set the map takes no taps, so the pin can't move away from the point that is
  // being written.
  const [saving, setSaving] = useState(false);

  const findStart = () => startPoint(() => (personal ? getUserById(userId) : getBusinessById(businessId)));
  // The effect event reads the current mode and ids without making the effect run again at each
  // render.
  const find = useEffectEvent(findStart);
  useEffect(() => {
    // Another business, user or mode starts from nothing: the spinner comes back, and a point
    // found for the one can't be confirmed for the other.
    setStart(null);
    setChosen(null);
    return showAnswer(find(), setStart);
  }, [businessId, userId, personal]);

  /** Nobody has said yet that this is the place: the phone looks once more, and what it finds is shown first. */
  const lookAgain = async () => {
    const next = await findStart();
    // Finding a position takes time. Whoever has left the screen meanwhile gets no dialog about
    // it.
    if (!navigation.isFocused()) return;
    if (next.doubt === 'rough') await tellRoughPlace();
    else if (next.doubt === 'missing') await tellFailure(t('boutiqueManage.positionMissing'));
    else setStart(next);
  };

  // The button passes either the chosen point, without a doubt, or the start with the doubt it may
  // have.
  const save = ({ point: { latitude, longitude }, doubt }: Start) =>
    guard(async () => {
      setSaving(true);
      try {
        // The await matters here: without it a failure of the second look would pass by the catch
        // below, and the saving state would end before the look does.
        if (doubt) return await lookAgain();
        if (personal) await updateUserLocation(userId, latitude, longitude);
        else await updateBusinessLocation(businessId, latitude, longitude);
        await tellSuccess('Position enregistrée', 'Votre position a bien été enregistrée avec succès.');
        // The success dialog is awaited first, and the screen may have lost the focus by then.
        // Going back would in that case close a different one.
        if (navigation.isFocused()) navigation.goBack();
      } catch (failure) {
        await tellFailure(friendlyError(failure));
      } finally {
        setSaving(false);
      }
    });

  // The point set by hand wins over the start. The map is keyed by the start alone, so a new start
  // builds it afresh round its new centre, while a tap moves only the marker.
  const pin = chosen ?? start?.point;
  return (
    <AubeScreen>
      <AubeHeader
        title={t(personal ? 'locationPicker.titlePersonal' : 'locationPicker.title')}
        screen="LocationPicker"
      />
      {start && pin ? (
        <>
          <AText style={{ marginHorizontal: 26, marginTop: 14, fontSize: 16, color: palette.muted }}>
            {personal ? t('locationPicker.subtitlePersonal') : "Touchez la carte pour déplacer l'épingle"}
          </AText>
          <MapCard
            key={`${start.point.latitude}, ${start.point.longitude}`}
            center={start.point}
            zoom={15}
            onPress={personal || saving ? undefined : setChosen}
          >
            <MapMarker at={pin} anchor="bottom">
              <Glyph name="location" size={40} color="#E63946" />
            </MapMarker>
          </MapCard>
          <BottomBar>
            <HeroButton
              label={t('locationPicker.confirmButton')}
              loading={saving}
              onPress={() => save(chosen ? { point: chosen } : start)}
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
  // The link is only for those who may change the settings of a business that has no latitude yet.
  // Until the record is loaded, nothing is shown.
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

/** Where the pin stands at first. In doubt, it is nobody's place until it was put there by hand. */
interface Start {
  point: GeoPoint;
  doubt?: 'rough' | 'missing';
}

/** Where the phone is; when it can't tell, what was stored before. */
async function startPoint(readStored: () => Promise<StoredPlace | null>): Promise<Start> {
  // A rough fix is still returned as the point, so that the map opens near the phone, but its
  // doubt keeps it from being saved as it is.
  const fix = await findPosition('best');
  if (fix.outcome === 'found') return { point: fix.point };
  if (fix.outcome === 'rough') return { point: fix.point, doubt: 'rough' };
  // A failed read counts as no stored place, so the picker still opens, with the default point.
  const { latitude, longitude } = (await readStored().catch(() => null)) ?? {};
  // Both halves are needed, and zero is a real coordinate, hence the comparison with null: 7.1
  // with null falls through, 0 with 1.2 is used.
  if (latitude != null && longitude != null) return { point: { latitude, longitude } };
  return { point: DEFAULT_POINT, doubt: fix.outcome === 'missing' ? 'missing' : undefined };
}
