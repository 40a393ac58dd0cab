import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import type { SharedLocation } from '@/api/conversations';
import { sendInteractionMessage } from '@/api/conversations';
import { type PlaceSearchResult, searchPlaces } from '@/api/network';
import { askOnce } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { MapMarker } from '@/platform/map';
import type { GeoPoint } from '@/platform/mapTypes';
import { findPosition, type PositionFix } from '@/platform/position';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { useSorimoConfirm } from '@/ui/confirm';
import { Glyph } from '@/ui/glyph';
import { AubeHeader } from '@/ui/header';
import { MapCard } from '@/ui/MapCard';
import { MapSearch } from '@/ui/MapSearch';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { showAnswer, useLatestAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';
import { useTellRoughPlace } from '@/ui/useTellRoughPlace';
import { POSITION_TEXT } from '../interactionDetail/PositionCard';

/** What the map shows as long as nobody knows better. It is nobody's place, and is never sent. */
const FIRST_VIEW: GeoPoint = { latitude: 6.3654, longitude: 2.3912 };
const SAME_PLACE_MS = 5 * 60_000;

/** Sends a place into a conversation: where the pin stands, or where the phone is. */
export function ShareLocationScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [fix, setFix] = useState<PositionFix | null>(null);
  const [chosen, setChosen] = useState<GeoPoint | null>(null);
  const { busy, send, sendPhonePosition } = useSending();
  // The map waits for it: where only the area is known, a tap is quicker than the best search.
  useEffect(() => showAnswer(findPosition('quick'), setFix), []);

  const phone = fix && 'point' in fix ? fix.point : undefined;
  // What the user has chosen stays, also when the phone finds itself later. Somewhere in the area is nobody's place.
  const pin = chosen ?? (fix?.outcome === 'found' ? phone : undefined);

  return (
    <AubeScreen>
      <AubeHeader title="Partager ma position" screen="ShareLocation" />
      <AboveKeyboard>
        <View style={styles.fill}>
          {fix ? (
            <MapCard center={pin ?? phone ?? FIRST_VIEW} zoom={15} onPress={setChosen}>
              {pin && (
                <MapMarker at={pin} anchor="bottom">
                  <Glyph name="location" size={40} color="#E63946" />
                </MapMarker>
              )}
            </MapCard>
          ) : (
            <ActivityIndicator size="large" color={palette.brand} style={styles.fill} />
          )}
          {fix && (
            <View style={styles.hint}>
              <AText w={500} size="detail" style={[styles.hintText, { backgroundColor: palette.white }]}>
                {t('shareLocation.mapHint')}
              </AText>
            </View>
          )}
          <PlaceSearch near={phone} onSelect={setChosen} />
        </View>
        <BottomBar>
          <HeroButton
            label={t('shareLocation.sendPositionButton')}
            disabled={!pin}
            loading={busy}
            onPress={() => pin && send({ latitude: pin.latitude, longitude: pin.longitude })}
          />
          <OutlineButton
            label="Envoyer ma position actuelle"
            onPress={sendPhonePosition}
            style={styles.second}
          />
        </BottomBar>
      </AboveKeyboard>
    </AubeScreen>
  );
}

/** One guard serves both buttons: two quick presses send one position. */
function useSending() {
  const { interactionId, myIdentityId } = useParams<'ShareLocation'>();
  const { t } = useTranslation();
  const navigation = useNavigation();
  const confirm = useSorimoConfirm();
  const tellRoughPlace = useTellRoughPlace();
  const { busy, submit } = useSubmission();

  const tellFailure = (message?: string) =>
    confirm({
      icon: 'alert-circle-outline',
      tone: 'danger',
      title: 'Erreur',
      message,
      confirmLabel: t('common.ok'),
    });

  const post = async (locationData: SharedLocation) => {
    const message = { content: POSITION_TEXT, actingIdentityId: myIdentityId, locationData };
    // Where the phone is changes a little with each look: after a lost reply it is still the same message. A while later
    // the person may have gone on.
    const content = locationData.label ?? `${locationData.latitude},${locationData.longitude}`;
    const wish = { purpose: 'position', subject: interactionId, content, lastsMs: SAME_PLACE_MS };
    const reply = await askOnce(wish, (key) => sendInteractionMessage(interactionId, message, key));
    if (!reply.success) await tellFailure(reply.errorMessage);
    else if (navigation.isFocused()) navigation.goBack();
  };

  return {
    busy,
    send: (place: SharedLocation) => submit(() => post(place)),
    sendPhonePosition: () =>
      submit(async () => {
        const fix = await findPosition('exact');
        if (fix.outcome === 'found') await post({ ...fix.point, label: 'Ma position actuelle' });
        else if (fix.outcome === 'rough') await tellRoughPlace();
        else if (fix.outcome === 'refused') await tellFailure('Autorisation de position refusée.');
        else await tellFailure("Votre position n'a pas été trouvée. Réessayez dans un instant.");
      }),
  };
}

interface PlaceSearchProps {
  /** Where the phone is. */
  near?: GeoPoint;
  onSelect: (point: GeoPoint) => void;
}

/** Finds a place by its name, over the map. */
function PlaceSearch({ near, onSelect }: PlaceSearchProps) {
  const latest = useLatestAnswer();
  const [text, setText] = useState('');
  const [searching, setSearching] = useState(false);
  const [places, setPlaces] = useState<PlaceSearchResult[]>([]);

  const show = (found: PlaceSearchResult[]) => {
    setPlaces(found);
    setSearching(false);
  };
  const handleSearch = (next: string) => {
    setText(next);
    const isWorthIt = next.trim().length >= 3;
    setSearching(isWorthIt);
    latest(
      isWorthIt ? searchPlaces(next, near) : Promise.resolve(null),
      (reply) => show(Array.isArray(reply?.data?.results) ? reply.data.results : []),
      () => show([]),
    );
  };
  const handleSelectResult = ({ label, latitude, longitude }: PlaceSearchResult) => {
    handleSearch('');
    setText(label ?? '');
    onSelect({ latitude, longitude });
  };

  return (
    <MapSearch
      value={text}
      onChangeText={handleSearch}
      placeholder="Rechercher un lieu..."
      searching={searching}
      found={places.map((place) => ({ name: place.label ?? '', onPress: () => handleSelectResult(place) }))}
    />
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  hint: {
    position: 'absolute',
    bottom: 14,
    left: 36,
    right: 36,
    alignItems: 'center',
    pointerEvents: 'none',
  },
  hintText: {
    borderRadius: 16,
    overflow: 'hidden',
    paddingHorizontal: 14,
    paddingVertical: 7,
    textAlign: 'center',
  },
  second: { marginTop: 10 },
});
