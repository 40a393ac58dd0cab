import { ActivityIndicator } from 'react-native';
import { AmountField, useAmountInput } from '@/ui/AmountField';
import { LinkText } from '@/ui/buttons';
import { Field } from '@/ui/fields';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { PlainCard } from '../../network/PlainPage';
import { AdminButton, AdminField } from '../AdminPage';
import { formatMoney } from './settings';
import type { Simulator } from './useReferralSimulator';

export const heading = { w: 700, size: 'lead', accessibilityRole: 'header' } as const;
export const remark = { size: 'detail', style: { fontStyle: 'italic', color: colors.textMuted } } as const;

export function DepositPanel({ deposit, check, pendingDeposits }: Simulator) {
  return (
    <PlainCard>
      <AText {...heading}>Déposer réellement</AText>
      {pendingDeposits > 0 && (
        <AText
          {...remark}
        >{`${pendingDeposits} dépôt(s) en attente de validation sur votre téléphone.`}</AText>
      )}
      <AdminField
        placeholder="Montant à déposer (XOF)"
        {...useAmountInput({ value: deposit.text, onChangeText: deposit.setText })}
      />
      <AdminButton label="Confirmer le dépôt" busy={deposit.busy} onPress={deposit.start} />
      {check.busy ? (
        <ActivityIndicator color={colors.primary} />
      ) : (
        <LinkText label="Vérifier le statut" onPress={check.start} />
      )}
    </PlainCard>
  );
}

export function SellPanel({ settings, change, run }: Simulator) {
  return (
    <PlainCard>
      <AText {...heading}>Réglages rapides</AText>
      <AText size="detail">Montant qui circule</AText>
      <AText {...remark}>Automatiquement votre solde réellement déposé et disponible.</AText>
      <Field
        label="Taux, en % (ex : 0.1 pour 0,1%)"
        selectTextOnFocus
        keyboardType="decimal-pad"
        value={settings.commissionRate}
        onChangeText={(commissionRate) => change({ commissionRate })}
      />
      <Field
        label="Nombre de passages"
        selectTextOnFocus
        keyboardType="number-pad"
        value={settings.hopCount}
        onChangeText={(hopCount) => change({ hopCount })}
      />
      <AdminButton label="Confirmer" busy={run.busy} onPress={run.start} />
    </PlainCard>
  );
}

export function WithdrawalPanel({ withdrawal, available, settings }: Simulator) {
  return (
    <PlainCard>
      <AText {...heading}>Retirer réellement</AText>
      {/* Too long to stand in the field itself. */}
      <AmountField
        label={`Montant en XOF — laisser vide = tout (${formatMoney(available, settings.currency)})`}
        value={withdrawal.text}
        onChangeText={withdrawal.setText}
      />
      <AdminButton
        label="Confirmer le retrait"
        busy={withdrawal.busy}
        disabled={available <= 0}
        onPress={withdrawal.start}
      />
    </PlainCard>
  );
}
