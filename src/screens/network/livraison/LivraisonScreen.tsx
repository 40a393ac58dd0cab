import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getOrderById } from '@/api/orders';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { MapMarker } from '@/platform/map';
import type { GeoPoint } from '@/platform/mapTypes';
import { directionsTo, openDirections } from '@/services/network/directions';
import { BottomBar } from '@/ui/BottomBar';
import { HeroButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { MapCard } from '@/ui/MapCard';
import { AubeScreen } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';

/** Where an order goes, or a place that somebody has shared, and the way there. */
export function LivraisonScreen() {
  const { orderId, latitude, longitude } = useParams<'Livraison'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const [loading, setLoading] = useState(Boolean(orderId));
  const [ordered, setOrdered] = useState<GeoPoint | null>(null);

  useEffect(() => {
    if (!orderId) return;
    const show = (point: GeoPoint | null) => {
      setOrdered(point);
      setLoading(false);
    };
    return showAnswer(
      getOrderById(orderId),
      ({ data }) => show(toPoint(data?.order?.delivery_latitude, data?.order?.delivery_longitude)),
      () => show(null),
    );
  }, [orderId]);

  const point = ordered ?? toPoint(latitude, longitude);
  return (
    <AubeScreen>
      <AubeHeader title={t('livraison.title')} screen="Livraison" />
      {loading ? (
        <ActivityIndicator size="large" color={palette.brand} style={{ flex: 1 }} />
      ) : point ? (
        <Place point={point} />
      ) : (
        <EmptyList>{t('livraison.noPositionYet')}</EmptyList>
      )}
    </AubeScreen>
  );
}

const toPoint = (latitude?: number | null, longitude?: number | null): GeoPoint | null =>
  latitude == null || longitude == null ? null : { latitude, longitude };

function Place({ point }: { point: GeoPoint }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const showWay = () => {
    const url = directionsTo(point);
    if (url) navigation.navigate('ExternalContentBrowser', { url });
    else openDirections(point);
  };
  return (
    <>
      <AText size="body" style={[styles.subtitle, { color: palette.muted }]}>
        {t('livraison.subtitle')}
      </AText>
      <MapCard center={point} zoom={15}>
        <MapMarker at={point}>
          <View style={[styles.dot, { backgroundColor: palette.brand }]} />
        </MapMarker>
      </MapCard>
      <BottomBar>
        <HeroButton label={t('livraison.itineraryButton')} onPress={showWay} />
      </BottomBar>
    </>
  );
}

const styles = StyleSheet.create({
  subtitle: { marginHorizontal: 26, marginTop: 14 },
  dot: { width: 26, height: 26, borderRadius: 13, borderWidth: 4, borderColor: '#FFFFFF' },
});
