import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { COUNTRIES, countryDisplayName, type DialCountry } from '@/i18n/countries';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Language } from '@/i18n/translate';
import { useNavigation } from '@/navigation/useNavigation';
import { SearchBar } from '@/ui/fields';
import { LongList } from '@/ui/LongList';
import { Press } from '@/ui/press';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';

/** Picks the dial code for the phone screen, which keeps the number typed so far. */
export function CountryPickerScreen() {
  const { palette } = useAube();
  const { language, t } = useTranslation();
  const navigation = useNavigation();
  const [search, setSearch] = useState('');

  const choose = ({ dialCode }: DialCountry) =>
    navigation.navigate('Phone', { selectedCountryDialCode: dialCode }, { pop: true });

  return (
    <AubeScreen>
      <SafeAreaView style={styles.fill}>
        <Press label={t('countryPicker.back')} onPress={navigation.goBack} hitSlop={12} style={styles.back}>
          <AText w={600} size="item" style={{ color: palette.brand }}>
            {t('countryPicker.back')}
          </AText>
        </Press>
        <AText w={700} accessibilityRole="header" style={styles.title}>
          {t('countryPicker.title')}
        </AText>
        <SearchBar
          placeholder={t('countryPicker.searchPlaceholder')}
          value={search}
          onChangeText={setSearch}
          autoFocus
        />
        <AboveKeyboard>
          <LongList
            data={findCountries(search, language)}
            keyExtractor={(country) => country.dialCode}
            contentContainerStyle={styles.list}
            ListEmptyComponent={
              <AText style={[styles.empty, { color: palette.muted }]}>{t('countryPicker.empty')}</AText>
            }
            renderItem={({ item }) => (
              <Press
                label={`${countryDisplayName(item, language)} ${item.dialCode}`}
                onPress={() => choose(item)}
                style={[styles.row, { borderBottomColor: palette.hairline }]}
              >
                <AText w={500} style={styles.name}>
                  {countryDisplayName(item, language)}
                </AText>
                <AText w={600} size="item" style={{ color: palette.muted }}>
                  {item.dialCode}
                </AText>
              </Press>
            )}
          />
        </AboveKeyboard>
      </SafeAreaView>
    </AubeScreen>
  );
}

function findCountries(search: string, language: Language): DialCountry[] {
  const wanted = search.trim().toLowerCase();
  return COUNTRIES.filter(
    (country) =>
      countryDisplayName(country, language).toLowerCase().includes(wanted) ||
      country.dialCode.includes(wanted),
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  back: { alignSelf: 'flex-start', marginTop: 20, marginHorizontal: 20 },
  title: { fontSize: textSize.headline, marginTop: 14, marginHorizontal: 20 },
  list: { paddingHorizontal: 26, paddingTop: 10, paddingBottom: 24 },
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    borderBottomWidth: 1,
  },
  name: { fontSize: textSize.item, flexShrink: 1 },
  empty: { fontSize: textSize.body, textAlign: 'center', marginTop: 32 },
});
