import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation } from '@/navigation/useNavigation';
import { updateBusinessName } from '@/services/accounts/businesses';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { AboveKeyboard, AubeScreen, GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useSubmission } from '@/ui/useSubmission';

interface NameGateProps {
  businessId: string;
  userId: string;
  onSaved: () => Promise<void>;
}

/** Asks for the name of a business that has none, before anything else. */
export function NameGate({ businessId, userId, onSaved }: NameGateProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { busy, error, submit } = useSubmission();
  const [typed, setTyped] = useState('');
  const name = typed.trim();

  const save = () =>
    submit(async () => {
      if (!name) return;
      await updateBusinessName(businessId, userId, name);
      await onSaved();
    });

  return (
    <AubeScreen>
      <AboveKeyboard>
        <View style={styles.frame}>
          <AText w={600} accessibilityRole="header" style={styles.title}>
            {t('accueil.nameGateTitle')}
          </AText>
          <GlassCard pad={[18, 16]} mt={20}>
            <FieldInput
              aria-label={t('accueil.namePlaceholder')}
              placeholder={t('accueil.namePlaceholder')}
              value={typed}
              onChangeText={setTyped}
              onSubmitEditing={save}
              autoFocus
            />
          </GlassCard>
          {error && <Notice>{error}</Notice>}
          <HeroButton
            label={t('accueil.continue')}
            onPress={save}
            disabled={!name}
            loading={busy}
            style={{ marginHorizontal: 20, marginTop: 20 }}
          />
          <View style={styles.others}>
            <LinkText
              label={t('accueil.worksForSomebody')}
              color={palette.brand}
              onPress={() => navigation.navigate('PendingInvitations')}
            />
            <LinkText
              label={t('accueil.onlyBuys')}
              color={palette.brand}
              onPress={() => navigation.navigate('ReseauTabs')}
            />
          </View>
        </View>
      </AboveKeyboard>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  frame: { flex: 1, justifyContent: 'center', paddingBottom: 60 },
  others: { marginTop: 22, gap: 22 },
  title: { fontSize: textSize.headline, lineHeight: 34, marginHorizontal: 24 },
});
