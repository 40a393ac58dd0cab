import { ActivityIndicator, Keyboard, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { SearchBar } from '@/ui/fields';
import { Icon } from '@/ui/icon';
import { Press } from '@/ui/press';
import type { NeedSearch } from './useNeedSearch';

/** Where a need is written. */
export function NeedBar({ search }: { search: NeedSearch['search'] }) {
  const { t } = useTranslation();
  const isEmpty = !search.query.trim();
  return (
    <View>
      <SearchBar
        placeholder={t('reseau.searchPlaceholder')}
        value={search.query}
        onChangeText={search.setQuery}
        onSubmitEditing={search.search}
        style={styles.field}
      />
      <Press
        label="Rechercher"
        disabled={isEmpty || search.searching}
        aria-busy={search.searching}
        hitSlop={4}
        onPress={() => {
          // Whoever presses it has done typing, and what is found stands below.
          Keyboard.dismiss();
          search.search();
        }}
        style={[styles.button, isEmpty && { opacity: 0.4 }]}
      >
        {search.searching ? (
          <ActivityIndicator size="small" color="#FFFFFF" />
        ) : (
          <Icon d="M5 12h14|M13 6l6 6-6 6" color="#FFFFFF" size={20} stroke={2.2} />
        )}
      </Press>
    </View>
  );
}

const styles = StyleSheet.create({
  field: { paddingRight: 54 },
  button: {
    position: 'absolute',
    right: 26,
    bottom: 6,
    width: 40,
    height: 40,
    borderRadius: 20,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#0F6E56',
  },
});
