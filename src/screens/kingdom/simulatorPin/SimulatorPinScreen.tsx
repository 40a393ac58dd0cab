import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { verifySimulatorPin } from '@/api/admin';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { AInput } from '@/ui/fields';
import { colors, textSize } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';
import { AdminButton, AdminError, AdminPage } from '../AdminPage';

const TITLE = 'Code du simulateur';

/** Without this code an administrator moves no money. */
export function SimulatorPinScreen() {
  const { userId } = useParams<'SimulatorPin'>();
  const navigation = useNavigation();
  const { busy, error, submit } = useSubmission();
  const [code, setCode] = useState('');

  const verify = () =>
    submit(async () => {
      const { success, errorMessage = 'Code incorrect.' } = await verifySimulatorPin(code.trim());
      if (!success) {
        setCode('');
        throw new Error(errorMessage);
      }
      if (navigation.isFocused()) navigation.navigate('ReferralSimulator', { userId });
    });

  return (
    <AdminPage title={TITLE} isShort>
      <AInput
        aria-label={TITLE}
        placeholder="••••••"
        keyboardType="number-pad"
        autoComplete="off"
        secureTextEntry
        maxLength={6}
        autoFocus
        value={code}
        onChangeText={setCode}
        style={styles.code}
      />
      <AdminError>{error}</AdminError>
      <AdminButton label="Valider" busy={busy} disabled={!code} onPress={verify} />
    </AdminPage>
  );
}

const styles = StyleSheet.create({
  code: {
    height: 72,
    borderRadius: 16,
    borderWidth: 1.5,
    borderColor: colors.border,
    textAlign: 'center',
    fontSize: textSize.headline,
    letterSpacing: 12,
  },
});
