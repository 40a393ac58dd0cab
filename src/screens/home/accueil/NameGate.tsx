/*
 * Asks for the missing business name and offers two ways out for somebody who has no shop to name.
 * Saving writes the name and then calls onSaved, which lets the parent read it again and replace
 * this screen. The two links go through `open`, which may ask for a sign-in before it navigates.
 * Saving and leaving each have their own submission, so each has its own busy state and error.
 */
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { noteOnlyBuying } from '@/api/sessionStorage';
import { useTranslation } from '@/i18n/I18nProvider';
import type { PageWithoutShop } from '@/navigation/params/accounts';
import { useNavigation } from '@/navigation/useNavigation';
import { useSignInFirst } from '@/screens/accounts/signInFirst';
import { updateBusinessName } from '@/services/accounts/businesses';
import { HeroButton, LinkText } from '@/ui/buttons';
import { FieldInput } from '@/ui/fields';
import { Notice } from '@/ui/notices';
import { AboveKeyboard, AubeScreen } from '@/ui/screen';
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
  // Apart from the saving, so that the spinner takes the place of the links and not of the
  // button's label. When both have failed, the saving error is the one shown.
  const visit = useSubmission();
  const [typed, setTyped] = useState('');
  // Spaces alone count as no name: "  " becomes "" and disables the button, "  Awa " is saved as
  // "Awa".
  const name = typed.trim();
  const signInFirst = useSignInFirst();

  const save = () =>
    submit(async () => {
      // The keyboard's submit key calls save too, and the button's disabled state doesn't stop it.
      if (!name) return;
      await updateBusinessName(businessId, userId, name);
      // After the write: read earlier, the name would still be empty and the gate would stay.
      await onSaved();
    });

  const open = (page: PageWithoutShop) =>
    visit.submit(async () => {
      // A true answer ends the visit here: no navigation and no note.
      if (await signInFirst(page)) return;
      navigation.navigate(page);
      // Only the way for buyers is noted, and only once its page has been asked for, so opening it
      // doesn't wait for the storage.
      if (page === 'ReseauTabs') await noteOnlyBuying(userId);
    });

  return (
    <AubeScreen>
      <AboveKeyboard>
        <View style={styles.frame}>
          <AText w={600} accessibilityRole="header" style={styles.title}>
            {t('accueil.nameGateTitle')}
          </AText>
          <View style={styles.field}>
            <FieldInput
              aria-label={t('accueil.namePlaceholder')}
              placeholder={t('accueil.namePlaceholder')}
              value={typed}
              onChangeText={setTyped}
              onSubmitEditing={save}
              autoFocus
            />
          </View>
          {(error ?? visit.error) && <Notice>{error ?? visit.error}</Notice>}
          <HeroButton
            label={t('accueil.continue')}
            onPress={save}
            disabled={!name || visit.busy}
            loading={busy}
            style={{ marginHorizontal: 20, marginTop: 14 }}
          />
          <View style={styles.others}>
            {visit.busy ? (
              <ActivityIndicator color={palette.brand} />
            ) : (
              <>
                <LinkText
                  label={t('accueil.worksForSomebody')}
                  color={palette.brand}
                  onPress={() => open('PendingInvitations')}
                />
                <LinkText
                  label={t('accueil.onlyBuys')}
                  color={palette.brand}
                  onPress={() => open('ReseauTabs')}
                />
              </>
            )}
          </View>
        </View>
      </AboveKeyboard>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  // All of it shows over the open keyboard of a small phone.
  frame: { flex: 1, justifyContent: 'center' },
  field: { marginHorizontal: 20, marginTop: 14 },
  others: { marginTop: 18, gap: 18 },
  title: { fontSize: textSize.headline, lineHeight: 34, marginHorizontal: 24 },
});
