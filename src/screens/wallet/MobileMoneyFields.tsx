import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getPayoutInfo, type MobileMoneyNetwork } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { Field, FormLabel } from '@/ui/fields';
import { showAnswer } from '@/ui/showAnswer';
import { Pill } from '@/ui/tags';

/** A mobile money account, as somebody types it. */
export interface MobileMoney {
  phone: string;
  network: MobileMoneyNetwork;
}

/** Fewer digits are no number yet. */
export const isWholeNumber = (phone: string): boolean => phone.replace(/\D/g, '').length >= 8;

/**
 * The account that money comes from or goes to. It begins with the person's payout number, unless somebody has typed or
 * chosen something before that is known: a late answer must not send the money elsewhere.
 */
export function useMobileMoney() {
  const [account, setAccount] = useState<MobileMoney & { isTouched: boolean }>({
    phone: '',
    network: 'MTN',
    isTouched: false,
  });
  useEffect(
    () =>
      showAnswer(getPayoutInfo(), ({ data }) => {
        if (!data?.phoneNumber && data?.network !== 'MOOV') return;
        const phone = data.phoneNumber ?? '';
        const network = data.network === 'MOOV' ? 'MOOV' : 'MTN';
        setAccount((shown) => (shown.isTouched ? shown : { phone, network, isTouched: false }));
      }),
    [],
  );
  return {
    account: account as MobileMoney,
    change: (part: Partial<MobileMoney>) => setAccount((shown) => ({ ...shown, ...part, isTouched: true })),
  };
}

interface MobileMoneyFieldsProps {
  networks: readonly MobileMoneyNetwork[];
  account: MobileMoney;
  onChange: (part: Partial<MobileMoney>) => void;
}

export function MobileMoneyFields({ networks, account, onChange }: MobileMoneyFieldsProps) {
  const { t } = useTranslation();
  return (
    <>
      <FormLabel>{t('wallet.network')}</FormLabel>
      <Pills>
        {networks.map((network) => (
          <Pill
            key={network}
            label={network === 'MOOV' ? 'Moov' : network}
            selected={network === account.network}
            onPress={() => onChange({ network })}
          />
        ))}
      </Pills>
      <Field
        label={t('wallet.mobileNumber')}
        placeholder="01 97 00 00 00"
        keyboardType="phone-pad"
        autoComplete="tel"
        value={account.phone}
        onChangeText={(phone) => onChange({ phone })}
        style={styles.number}
      />
    </>
  );
}

/** Choices that take as many lines as they need. */
export const Pills = ({ children }: { children: React.ReactNode }) => (
  <View style={styles.pills}>{children}</View>
);

const styles = StyleSheet.create({
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  number: { marginTop: 16 },
});
