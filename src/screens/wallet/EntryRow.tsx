import { StyleSheet, View } from 'react-native';
import type { WalletEntry } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { ListRow } from '@/ui/ListRow';
import { useAube } from '@/ui/theme';
import { formatFrancs, timeLabel } from './labels';

const isIn = ({ direction }: WalletEntry): boolean => direction === 'IN';

/** "+2 000 F", "−500 F" */
export const signedAmount = (entry: WalletEntry): string =>
  `${isIn(entry) ? '+' : '−'}${formatFrancs(entry.amount)}`;

/** One operation of the wallet. */
export function EntryRow({ entry, onPress }: { entry: WalletEntry; onPress: () => void }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const state = { PENDING: t('wallet.waiting'), REFUSED: t('wallet.refused'), CONFIRMED: null }[entry.status];
  const isRefused = entry.status === 'REFUSED';
  return (
    <ListRow
      picture={
        <View
          style={[styles.tile, { backgroundColor: isIn(entry) ? palette.brandSoft : palette.glassStrong }]}
        >
          <Icon
            d={isIn(entry) ? icons.arrowUp : icons.arrowDown}
            color={isIn(entry) ? palette.brand : palette.ink2}
            size={20}
            stroke={2.2}
          />
        </View>
      }
      wraps
      title={entry.title}
      subtitle={[timeLabel(entry.date), state].filter(Boolean).join(' · ')}
      amount={signedAmount(entry)}
      amountStyle={
        isRefused
          ? { color: palette.muted, textDecorationLine: 'line-through' }
          : { color: isIn(entry) ? palette.brand : palette.ink }
      }
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  tile: { width: 42, height: 42, borderRadius: 14, alignItems: 'center', justifyContent: 'center' },
});
