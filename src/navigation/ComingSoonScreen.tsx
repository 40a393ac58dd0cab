import { useRoute } from '@react-navigation/native';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { type RouteName, routes } from './routes';
import { useNavigation } from './useNavigation';

/** Stands in for each screen that is not built yet. */
export function ComingSoonScreen() {
  const navigation = useNavigation();
  const route = routes[useRoute().name as RouteName];
  return (
    <SafeAreaView style={styles.screen}>
      <Pressable accessibilityRole="button" accessibilityLabel="Retour" onPress={navigation.goBack}>
        <Text style={styles.back}>‹ Retour</Text>
      </Pressable>
      <View style={styles.middle}>
        <Text accessibilityRole="header" style={styles.title}>
          {typeof route === 'function' ? '' : route.fr}
        </Text>
        <Text>Bientôt disponible</Text>
      </View>
    </SafeAreaView>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  back: { padding: 16 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8 },
  title: { fontSize: 22, fontWeight: '600' },
});
