import { useState } from 'react';
import { Field } from '@/ui/fields';
import { formatNumber } from '@/ui/format';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { PlainCard } from '../../network/PlainPage';
import { AdminButton, AdminField } from '../AdminPage';
import { heading, remark } from './panels';
import type { Simulator } from './useReferralSimulator';

const TOGGLE = 'Réglages avancés';

export function AdvancedSettings({ settings, change, continuous }: Simulator) {
  const [isOpen, setIsOpen] = useState(false);
  return (
    <>
      <Press
        label={TOGGLE}
        aria-expanded={isOpen}
        onPress={() => setIsOpen(!isOpen)}
        style={{ minHeight: 44, justifyContent: 'center' }}
      >
        <AText w={600} style={{ textAlign: 'center', color: colors.primary }}>
          {`${TOGGLE} ${isOpen ? '▲' : '▼'}`}
        </AText>
      </Press>
      {isOpen && (
        <PlainCard>
          <Field
            label="Nombre de commerces parrainés"
            selectTextOnFocus
            keyboardType="number-pad"
            value={settings.businessCount}
            onChangeText={(businessCount) => change({ businessCount })}
          />
          <Field
            label="Devise"
            autoCapitalize="characters"
            autoCorrect={false}
            maxLength={3}
            value={settings.currency}
            onChangeText={(currency) => change({ currency: currency.toUpperCase() })}
          />
          <AText {...heading} style={{ marginTop: 10 }}>
            Mode continu
          </AText>
          <Continuous {...continuous} />
        </PlainCard>
      )}
    </>
  );
}

/** The circulation that the service keeps going by itself. */
function Continuous({ active, totalHopsRun, cap, setCap, start, stop, busy }: Simulator['continuous']) {
  if (active) {
    return (
      <>
        <AText {...remark}>
          {`${formatNumber(totalHopsRun, 0, 'fr')} passages générés jusqu'ici — en cours...`}
        </AText>
        <AdminButton label="Arrêter le mode continu" danger busy={busy} onPress={stop} />
      </>
    );
  }
  return (
    <>
      <AdminField
        placeholder="Limite de sécurité (passages)"
        selectTextOnFocus
        keyboardType="number-pad"
        value={cap}
        onChangeText={setCap}
      />
      <AdminButton label="Démarrer le mode continu" busy={busy} onPress={start} />
    </>
  );
}
