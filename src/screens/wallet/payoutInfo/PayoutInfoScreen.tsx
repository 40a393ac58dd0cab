/*
 * Shows the mobile money number for payouts and lets the user replace it. The screen goes from
 * loading bars to a retry notice or to the stored number, and from there to Editor and back.
 * Editor keeps its own drafts and sends them with the password; once the service accepts, onSaved
 * puts the new values on screen, starts a reload and closes the form. Until that reload brings a
 * new object, the saved values cover the ones read before.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getPayoutInfo, type MobileMoneyNetwork, type PayoutInfo, updatePayoutInfo } from '@/api/wallet';
import { useTranslation } from '@/i18n/I18nProvider';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { useSorimoConfirm } from '@/ui/confirm';
import { FormFrame } from '@/ui/FormFrame';
import { FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { PasswordField } from '@/ui/PasswordField';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { FilterChip } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { dataOf, useCachedLoad } from '@/ui/useCachedLoad';
import { useSubmission } from '@/ui/useSubmission';

/**
 * The keys double as the list of chips, in this order. A stored network that is not among them is
 * shown by its code.
 */
const NETWORKS: Partial<Record<MobileMoneyNetwork, string>> = {
  MTN: 'MTN',
  MOOV: 'Moov',
  CELTIIS: 'Celtiis',
};

/** Where the service pays out what the user earns online. */
export function PayoutInfoScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const {
    data: read,
    error,
    reload,
  } = useCachedLoad('payoutInfo', async () => dataOf(await getPayoutInfo()));
  // On a slow line the old number would otherwise stand under "Enregistré".
  const [saved, setSaved] = useState<{ info: PayoutInfo; over: PayoutInfo }>();
  // The comparison is by identity, not by content. If A was read and X saved over it, X is shown
  // while read is still A; once the reload delivers another object B, B wins, even if it holds the
  // same number. If read stays A because the reload fails, X stays too.
  const data = saved && saved.over === read ? saved.info : read;
  const [editing, setEditing] = useState(false);
  return (
    <AubeScreen>
      <AubeHeader title={t('payoutInfo.title')} screen="PayoutInfo" />
      {!data && !error ? (
        <LoadingBars count={1} height={160} />
      ) : (
        <FormFrame>
          <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
            {t('payoutInfo.subtitle')}
          </AText>
          {!data ? (
            <>
              <Notice>{error}</Notice>
              <OutlineButton label={t('common.retry')} onPress={reload} style={styles.button} />
            </>
          ) : editing ? (
            <Editor
              current={data}
              onClose={() => setEditing(false)}
              onSaved={(info) => {
                // Remembers which object the saved values stand over; without it they could not
                // give way to fresh data. Editor is only shown when there is data, which needs a
                // read value, so the condition just narrows the type.
                if (read) setSaved({ info, over: read });
                // Not awaited, so the form closes at once, however slow the line is.
                void reload();
                setEditing(false);
              }}
            />
          ) : (
            <>
              <GlassCard>
                {data.phoneNumber ? (
                  <>
                    <AText w={700} style={styles.number} numberOfLines={1} adjustsFontSizeToFit>
                      {data.phoneNumber}
                    </AText>
                    <AText size="message" style={{ color: palette.muted }}>
                      {(data.network && NETWORKS[data.network]) ?? data.network}
                    </AText>
                  </>
                ) : (
                  <AText size="body">{t('payoutInfo.noNumberYet')}</AText>
                )}
              </GlassCard>
              <HeroButton
                label={t(data.phoneNumber ? 'payoutInfo.modifyButton' : 'payoutInfo.configureButton')}
                onPress={() => setEditing(true)}
                style={styles.button}
              />
            </>
          )}
        </FormFrame>
      )}
    </AubeScreen>
  );
}

interface EditorProps {
  current: PayoutInfo;
  onClose: () => void;
  onSaved: (info: PayoutInfo) => void;
}

/**
 * The drafts are taken from the current values once, at mount. Closing unmounts the form, so
 * cancelling drops the changes and the typed password, and the next opening starts again from what
 * is on screen.
 */
function Editor({ current, onClose, onSaved }: EditorProps) {
  const { t } = useTranslation();
  const confirm = useSorimoConfirm();
  const { busy, error, submit } = useSubmission();
  const [number, setNumber] = useState(current.phoneNumber ?? '');
  // With no network stored, MTN is preselected, so a network is always sent.
  const [network, setNetwork] = useState<MobileMoneyNetwork>(current.network ?? 'MTN');
  const [password, setPassword] = useState('');

  // Each failure is thrown, which ends the save before onSaved and leaves the form open with its
  // drafts. The two checks come before the request, so an incomplete form sends nothing.
  const save = async () => {
    // Spaces around the number do not count: seven digits between two blanks are refused, eight
    // pass. Only the length is checked here, not what the characters are.
    if (number.trim().length < 8) throw new Error(t('payoutInfo.invalidNumber'));
    if (!password) throw new Error(t('payoutInfo.passwordRequired'));
    const phoneNumber = number.trim();
    const { success, errorMessage } = await updatePayoutInfo(phoneNumber, network, password);
    if (!success) throw new Error(errorMessage ?? 'Erreur.');
    // Hands on the values as they were sent, as the reply's data is not used; the reload brings
    // the service's own version. This also closes the form, so the message after it appears over
    // the stored number. That message is not awaited, so the submission does not stay busy until
    // it is dismissed.
    onSaved({ phoneNumber, network });
    void confirm({
      icon: 'checkmark-circle-outline',
      tone: 'success',
      title: 'Enregistré',
      message: 'Votre numéro de réception a bien été enregistré.',
      confirmLabel: t('common.ok'),
    });
  };

  return (
    <>
      <GlassCard pad={[2, 18, 20, 18]}>
        <FormLabel>{t('payoutInfo.networkLabel')}</FormLabel>
        <View style={styles.networks}>
          {(Object.keys(NETWORKS) as MobileMoneyNetwork[]).map((name) => (
            <FilterChip
              key={name}
              label={NETWORKS[name] ?? name}
              selected={name === network}
              onPress={() => setNetwork(name)}
            />
          ))}
        </View>
        <FormLabel>{t('payoutInfo.phoneLabel')}</FormLabel>
        <PhoneNumberInput value={number} onChangeValue={setNumber} />
        <PasswordField
          label={t('payoutInfo.passwordLabel')}
          placeholder="••••••••"
          value={password}
          onChangeText={setPassword}
        />
      </GlassCard>
      {error && <Notice>{error}</Notice>}
      <HeroButton
        label={t('payoutInfo.saveButton')}
        loading={busy}
        onPress={() => submit(save)}
        style={styles.button}
      />
      <OutlineButton
        label={t('payoutInfo.cancelButton')}
        disabled={busy}
        onPress={onClose}
        style={styles.button}
      />
    </>
  );
}

const styles = StyleSheet.create({
  subtitle: { marginTop: 14, marginHorizontal: 26, lineHeight: 21 },
  number: { fontSize: 28 },
  button: { marginTop: 16, marginHorizontal: 20 },
  networks: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
