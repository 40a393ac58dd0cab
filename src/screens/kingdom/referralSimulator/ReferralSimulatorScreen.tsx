import { StyleSheet, View } from 'react-native';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { colors, spacing } from '@/ui/tokens';
import { PlainCard } from '../../network/PlainPage';
import { AdminError, AdminPage } from '../AdminPage';
import { AdvancedSettings } from './AdvancedSettings';
import { DepositPanel, heading, SellPanel, WithdrawalPanel } from './panels';
import { formatMoney, formatUsd } from './settings';
import { type Panel, type Simulator, useReferralSimulator } from './useReferralSimulator';

const TITLE = 'Vendre rapidement';

const PANELS: [panel: Panel, label: string, icon: string][] = [
  ['deposit', 'Déposer', icons.arrowDown],
  ['sell', TITLE, icons.bolt],
  ['withdraw', 'Retirer', icons.arrowUp],
];

/** An administrator sends a founder's own money round a made-up kingdom. */
export function ReferralSimulatorScreen() {
  const simulator = useReferralSimulator();
  const { available, settings, panel, toggle, error, lastRun } = simulator;
  return (
    <AdminPage title={TITLE}>
      <View style={styles.balance}>
        <AText w={600} size="caption" style={styles.onPrimary}>
          DISPONIBLE
        </AText>
        <AText w={700} style={[styles.onPrimary, styles.figure]} numberOfLines={1} adjustsFontSizeToFit>
          {formatUsd(available)}
        </AText>
        <AText size="body" style={styles.onPrimary}>
          {formatMoney(available, settings.currency)}
        </AText>
      </View>
      <View style={styles.choices}>
        {PANELS.map(([name, label, icon]) => (
          <Press
            key={name}
            label={label}
            aria-expanded={name === panel}
            onPress={() => toggle(name)}
            style={[styles.choice, name === panel && styles.chosen]}
          >
            <Icon d={icon} color={colors.primary} size={24} />
            <AText
              w={600}
              size="detail"
              numberOfLines={2}
              adjustsFontSizeToFit
              style={{ textAlign: 'center' }}
            >
              {label}
            </AText>
          </Press>
        ))}
      </View>
      <AdminError>{error}</AdminError>
      {panel === 'deposit' && <DepositPanel {...simulator} />}
      {panel === 'sell' && <SellPanel {...simulator} />}
      {panel === 'withdraw' && <WithdrawalPanel {...simulator} />}
      {lastRun && <LastRun run={lastRun} currency={settings.currency} />}
      <AdvancedSettings {...simulator} />
    </AdminPage>
  );
}

function LastRun({ run, currency }: { run: NonNullable<Simulator['lastRun']>; currency: string }) {
  return (
    <PlainCard>
      <AText {...heading}>Dernier lancement</AText>
      <AText>{`${run.businessCount} commerces au total`}</AText>
      <AText>{`${run.totalCycles} transactions générées`}</AText>
      <AText>{`Volume ajouté : ${formatMoney(run.totalVolume, currency)}`}</AText>
      <AText>{`Commission ajoutée : ${formatMoney(run.totalCommission, currency)}`}</AText>
    </PlainCard>
  );
}

const styles = StyleSheet.create({
  balance: {
    alignItems: 'center',
    gap: spacing.sm,
    padding: spacing.lg,
    borderRadius: 20,
    backgroundColor: colors.primary,
  },
  onPrimary: { color: '#FFFFFF', textAlign: 'center' },
  figure: { fontSize: 40 },
  choices: { flexDirection: 'row', gap: spacing.sm },
  choice: {
    flex: 1,
    alignItems: 'center',
    gap: spacing.sm,
    paddingVertical: spacing.md,
    paddingHorizontal: spacing.sm,
    borderRadius: 16,
    borderWidth: 1.5,
    borderColor: colors.border,
  },
  chosen: { borderColor: colors.primary, backgroundColor: `${colors.primary}14` },
});
