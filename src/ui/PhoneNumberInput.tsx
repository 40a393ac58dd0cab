import { useEffect, useRef, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useSessionOptional } from '@/services/accounts/session';
import { NoResults } from './EmptyList';
import { FieldInput, SearchBar } from './fields';
import { HeaderRow, RoundButton } from './header';
import { Icon } from './icon';
import { icons } from './icons';
import { Layer } from './Layer';
import { LongList } from './LongList';
import {
  joinPhoneValue,
  type PhoneCountry,
  readPhone,
  searchPhoneCountries,
  splitPhoneValue,
} from './phoneCountries';
import { Press } from './press';
import { AboveKeyboard, AubeScreen, useScrollEnd } from './screen';
import { AText, getTextScale } from './text';
import { useAube } from './theme';
import type { useNextKey } from './useNextKey';

type NextKey = ReturnType<ReturnType<typeof useNextKey>>;

interface PhoneNumberInputProps extends Partial<NextKey> {
  /** Read once, when the field is built: mount it when the number is known. Later, only emptying it is noticed. */
  value: string;
  /** Called with "+", the dial code and the digits, or with nothing when no digit is left. */
  onChangeValue: (value: string) => void;
  style?: StyleProp<ViewStyle>;
  placeholder?: string;
  autoFocus?: boolean;
}

/** A phone number with its country. */
export function PhoneNumberInput({
  value,
  onChangeValue,
  style,
  placeholder,
  autoFocus,
  ...nextKey
}: PhoneNumberInputProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const ownNumber = useSessionOptional()?.phoneNumber;
  const [phone, setPhone] = useState(() =>
    value ? splitPhoneValue(value) : { ...splitPhoneValue(ownNumber ?? ''), number: '' },
  );
  const [picking, setPicking] = useState(false);
  const lastValue = useRef(value);

  useEffect(() => {
    if (lastValue.current && !value) setPhone((typed) => ({ ...typed, number: '' }));
    lastValue.current = value;
  }, [value]);

  const change = (part: Partial<typeof phone>) => {
    const changed = { ...phone, ...part };
    setPhone(changed);
    onChangeValue(joinPhoneValue(changed));
  };

  const { country, number } = phone;
  return (
    <View style={[styles.row, style]}>
      <Press
        label={t('phoneInput.country', { name: country.name, dialCode: country.dialCode })}
        onPress={() => setPicking(true)}
        style={[styles.country, { backgroundColor: palette.white, borderColor: palette.border }]}
      >
        <AText allowFontScaling={false} style={{ fontSize: 18 }}>
          {country.flag}
        </AText>
        <AText w={500} size="body">
          +{country.dialCode}
        </AText>
        <Icon d={icons.down} color={palette.muted} size={16} stroke={2.2} />
      </Press>
      <View style={styles.number}>
        <FieldInput
          {...nextKey}
          aria-label={t('phoneInput.number')}
          keyboardType="phone-pad"
          autoComplete="off"
          placeholder={placeholder}
          autoFocus={autoFocus}
          value={number}
          onChangeText={(text) => change(readPhone(text, phone))}
        />
      </View>
      <CountryPicker
        visible={picking}
        onClose={() => setPicking(false)}
        onPick={(picked) => {
          setPicking(false);
          change({ country: picked });
        }}
      />
    </View>
  );
}

interface CountryPickerProps {
  visible: boolean;
  onClose: () => void;
  onPick: (country: PhoneCountry) => void;
}

const CountryPicker = ({ visible, ...picker }: CountryPickerProps) => (
  <Layer visible={visible} motion="slide" onBack={picker.onClose}>
    <CountryList {...picker} />
  </Layer>
);

/** Mounted with the sheet: each search starts empty. */
function CountryList({ onClose, onPick }: Omit<CountryPickerProps, 'visible'>) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const [query, setQuery] = useState('');
  return (
    <AubeScreen>
      <HeaderRow>
        <SearchBar
          autoFocus
          placeholder="Chercher un pays..."
          value={query}
          onChangeText={setQuery}
          style={styles.search}
        />
        <RoundButton label={t('phoneInput.close')} onPress={onClose}>
          <Icon d={icons.close} color={palette.ink} size={22} stroke={2.2} />
        </RoundButton>
      </HeaderRow>
      <AboveKeyboard>
        <LongList
          data={searchPhoneCountries(query)}
          ListEmptyComponent={<NoResults query={query} />}
          keyExtractor={(country) => country.iso2}
          contentContainerStyle={[styles.list, { paddingBottom: useScrollEnd() }]}
          renderItem={({ item }) => (
            <Press
              label={`${item.name}, +${item.dialCode}`}
              onPress={() => onPick(item)}
              style={[styles.item, { borderColor: palette.hairline }]}
            >
              <AText allowFontScaling={false} style={{ fontSize: 22 }}>
                {item.flag}
              </AText>
              <AText numberOfLines={1} size="item" style={{ flex: 1 }}>
                {item.name}
              </AText>
              <AText size="body" style={{ color: palette.muted }}>
                +{item.dialCode}
              </AText>
            </Press>
          )}
        />
      </AboveKeyboard>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  country: {
    height: 52,
    borderRadius: 16,
    borderWidth: 1.5,
    paddingHorizontal: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
  },
  // Where a number would be cut beside its country, it goes below.
  number: { flexGrow: 1, flexShrink: 1, flexBasis: 150 * getTextScale() },
  search: { flex: 1, marginTop: 0, marginLeft: 0, marginRight: 12, height: 48 },
  list: { paddingHorizontal: 20, paddingTop: 10 },
  item: { minHeight: 54, borderBottomWidth: 1, flexDirection: 'row', alignItems: 'center', gap: 14 },
});
