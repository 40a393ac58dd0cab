import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { requestOtp } from '@/api/auth';
import { COUNTRIES, callingCodeFromPhoneNumber, countryDisplayName, DEFAULT_COUNTRY } from '@/i18n/countries';
import { useTranslation } from '@/i18n/I18nProvider';
import { detectPreferredLanguage } from '@/i18n/phoneDefaults';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { useOpenBusiness } from '@/navigation/useOpenBusiness';
import { findNumberAtService } from '@/services/accounts/knownNumber';
import { opensUnchecked } from '@/services/accounts/signedInAccount';
import { createUser, getUserByPhoneNumber } from '@/services/accounts/users';
import { isLongEnough } from '@/services/phoneNumbers';
import { SorimoWord } from '@/ui/brand';
import { LinkText } from '@/ui/buttons';
import { useSorimoConfirm } from '@/ui/confirm';
import { withPlus } from '@/ui/phoneCountries';
import { Press } from '@/ui/press';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useNextKey } from '@/ui/useNextKey';
import { openInstantAccount } from './completeLogin';
import { LoneInput } from './pieces';
import { SignInFrame } from './SignInFrame';
import { useSignIn } from './useSignIn';

/** Leads a phone number to its way in: at once, with its password, or with a code sent to it. */
export function PhoneScreen() {
  const { palette } = useAube();
  const { language, t } = useTranslation();
  const navigation = useNavigation();
  const openBusiness = useOpenBusiness();
  const { busy, error, submit } = useSignIn();
  const [country, setCountry] = useState(DEFAULT_COUNTRY);
  const [typed, setTyped] = useState('');
  const confirm = useSorimoConfirm();
  // Also without its country, a copied number can have brackets and invisible marks.
  const digits = typed.replace(/\D/g, '');
  // As it was typed: older accounts may have their number with its blanks.
  const phoneNumber = country.dialCode + typed.trim();

  const chooseCountry = (code: string | null | undefined) => {
    const chosen = COUNTRIES.find(({ dialCode }) => dialCode === code);
    if (chosen) setCountry(chosen);
  };
  // The same country may be chosen again, after a pasted number has brought another.
  const params = useParams<'Phone'>();
  useEffect(() => chooseCountry(params?.selectedCountryDialCode), [params]);

  /** A pasted number brings its country. */
  const type = (text: string) => {
    const number = withPlus(text);
    const dialCode = callingCodeFromPhoneNumber(number);
    chooseCountry(dialCode);
    // What a message or a list of contacts puts round a number can be invisible.
    setTyped(dialCode ? number.slice(dialCode.length).replace(/^\D+|\D+$/g, '') : text);
  };

  const startInstantSession = async (userId: string, number: string) =>
    openBusiness(userId, await openInstantAccount(userId, number));

  const askForCode = async (number: string) => {
    const code = await requestOtp(number);
    if (!code.success) throw new Error(code.errorMessage ?? t('phone.sendFailed'));
    navigation.navigate('Otp', { phoneNumber: number });
  };

  const signIn = () =>
    submit(async () => {
      const local = await getUserByPhoneNumber(phoneNumber);
      // Only an account begun on this phone opens unchecked: the phone also knows the numbers of colleagues.
      if (local && (await opensUnchecked(local))) return startInstantSession(local.id, local.phone_number);

      const known = await findNumberAtService(phoneNumber);
      if (!known) throw new Error(t('phone.networkErrorRetry'));
      if (known.hasPassword) return navigation.navigate('PasswordLogin', { phoneNumber: known.phoneNumber });
      if (known.verified) return askForCode(known.phoneNumber);
      // A mistyped number would open an empty shop, and the real one would pass for lost.
      const isNew = await confirm({
        title: t('phone.noAccount', { number: country.dialCode + digits }),
        confirmLabel: t('phone.createAccount'),
        cancelLabel: t('phone.correctNumber'),
      });
      if (!isNew) return;
      // The phone knows the number as somebody's, perhaps of before: only a code says whose it is now.
      if (local) return askForCode(known.phoneNumber);
      const user = await createUser({
        firstName: '',
        phoneNumber: known.phoneNumber,
        phoneVerified: false,
        preferredLanguage: detectPreferredLanguage(),
      });
      await startInstantSession(user.id, user.phone_number);
    });

  const canSignIn = isLongEnough(country.dialCode + digits);
  const next = useNextKey(['number'], canSignIn && signIn);
  return (
    <SignInFrame
      head={<SorimoWord size={34} spacing={6} />}
      line={t('phone.receiveCode')}
      error={error}
      links={
        <LinkText
          label={t('phone.useIdentifier')}
          onPress={() => navigation.navigate('LoginPseudo', undefined, { pop: true })}
        />
      }
      button={{ label: t('phone.receiveCode'), onPress: signIn, disabled: !canSignIn, busy }}
    >
      <GlassCard pad={[18, 16]}>
        <View style={styles.number}>
          <Press
            label={`${countryDisplayName(country, language)} ${country.dialCode}`}
            onPress={() => navigation.navigate('CountryPicker')}
            disabled={busy}
            style={[styles.dialCode, { borderColor: palette.border, backgroundColor: palette.white }]}
          >
            <AText w={600} style={styles.dialCodeText}>
              {country.dialCode} ▾
            </AText>
          </Press>
          <LoneInput
            {...next('number')}
            placeholder={t('phone.phonePlaceholder')}
            value={typed}
            onChangeText={type}
            autoFocus
            keyboardType="phone-pad"
            autoComplete="tel-national"
            style={styles.digits}
          />
        </View>
        <AText size="detail" style={{ color: palette.muted, marginTop: 10 }}>
          {countryDisplayName(country, language)}
        </AText>
      </GlassCard>
    </SignInFrame>
  );
}

const styles = StyleSheet.create({
  number: { flexDirection: 'row', gap: 10 },
  dialCode: {
    height: 56,
    borderRadius: 16,
    borderWidth: 1.5,
    paddingHorizontal: 14,
    justifyContent: 'center',
  },
  dialCodeText: { fontSize: textSize.lead },
  digits: { flex: 1, minWidth: 0, paddingHorizontal: 12, fontSize: textSize.item },
});
