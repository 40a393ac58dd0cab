import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Language } from '@/i18n/translate';
import { BottomSheet } from './BottomSheet';
import { POPULAR_CURRENCIES, WORLD_CURRENCIES, type WorldCurrency } from './currencies';
import { FieldInput } from './fields';
import { Icon } from './icon';
import { icons } from './icons';
import { Press } from './press';
import { AText } from './text';
import { useAube } from './theme';

/** "XOF — Franc CFA (Afrique de l’Ouest)"; an old code that is no longer listed stands alone. */
export function currencyLabel(code: string, language: Language): string {
  const currency = WORLD_CURRENCIES.find((row) => row.code === code);
  return currency ? `${code} — ${currency[language]}` : code;
}

const popularity = ({ code }: WorldCurrency) => {
  const place = POPULAR_CURRENCIES.indexOf(code);
  return place < 0 ? POPULAR_CURRENCIES.length : place;
};

const usualOrder = [...WORLD_CURRENCIES].sort(
  (a, b) => popularity(a) - popularity(b) || (a.code < b.code ? -1 : 1),
);

/** The popular currencies first; a search keeps the order of the list. */
export function findCurrencies(search: string): WorldCurrency[] {
  const wanted = search.trim().toLowerCase();
  if (!wanted) return usualOrder;
  return WORLD_CURRENCIES.filter(({ code, fr, en }) =>
    [code, fr, en].some((text) => text.toLowerCase().includes(wanted)),
  );
}

interface CurrencySheetProps {
  visible: boolean;
  value: string;
  title: string;
  hint?: string;
  onSelect: (code: string) => void;
  onClose: () => void;
}

export function CurrencySheet({ visible, value, title, hint, onSelect, onClose }: CurrencySheetProps) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const [search, setSearch] = useState('');
  const found = findCurrencies(search);
  return (
    <BottomSheet visible={visible} onClose={onClose}>
      <AText w={700} size="title" accessibilityRole="header">
        {title}
      </AText>
      {hint && (
        <AText size="detail" style={{ color: palette.muted, marginTop: 6 }}>
          {hint}
        </AText>
      )}
      <View style={{ marginTop: 14, marginBottom: 6 }}>
        <FieldInput
          aria-label={t('currency.search')}
          placeholder={t('currency.search')}
          value={search}
          onChangeText={setSearch}
          autoCapitalize="none"
          autoCorrect={false}
        />
      </View>
      <ScrollView nestedScrollEnabled keyboardShouldPersistTaps="handled" style={{ maxHeight: 360 }}>
        {found.map((currency) => (
          <CurrencyRow
            key={currency.code}
            code={currency.code}
            name={currency[language]}
            selected={currency.code === value}
            onPress={() => {
              setSearch('');
              onSelect(currency.code);
              onClose();
            }}
          />
        ))}
        {found.length === 0 && (
          <AText style={{ color: palette.muted, paddingVertical: 20, textAlign: 'center' }}>
            {t('currency.none')}
          </AText>
        )}
      </ScrollView>
    </BottomSheet>
  );
}

interface CurrencyRowProps {
  code: string;
  name: string;
  selected: boolean;
  onPress: () => void;
}

function CurrencyRow({ code, name, selected, onPress }: CurrencyRowProps) {
  const { palette } = useAube();
  return (
    <Press
      label={`${code}, ${name}`}
      selected={selected}
      onPress={onPress}
      style={[styles.row, { borderBottomColor: palette.hairline }]}
    >
      <AText w={700} size="body" style={{ width: 50, color: selected ? palette.brand : palette.ink }}>
        {code}
      </AText>
      <AText size="message" style={{ flex: 1 }}>
        {name}
      </AText>
      {selected && <Icon d={icons.check} color={palette.brand} size={20} stroke={2.4} />}
    </Press>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 50,
    paddingVertical: 8,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    borderBottomWidth: 1,
  },
});
