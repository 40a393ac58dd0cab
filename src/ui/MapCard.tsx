import { View } from 'react-native';
import { MapView } from '@/platform/map';
import type { MapViewProps } from '@/platform/mapTypes';
import { useAube } from './theme';

/** The map of a screen, in a card that takes the room left. */
export function MapCard(props: Omit<MapViewProps, 'background' | 'animated'>) {
  const { palette } = useAube();
  return (
    <View style={{ flex: 1, marginHorizontal: 20, marginTop: 14, borderRadius: 26, overflow: 'hidden' }}>
      <MapView {...props} background={palette.brandSoft} animated={palette.animations} />
    </View>
  );
}
