/*
 * Takes a referral code for a business, or shows that one is already recorded. The typed code is
 * sent trimmed to applyReferralCode, and its reply decides what follows: a refusal is told and
 * leaves the text in place, a success is told, empties the field and waits for reload. The card
 * has no flag of its own for a finished referral. It becomes the notice once the parent hands it a
 * business whose referred_by_code_id is filled.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { applyReferralCode } from '@/api/kingdom';
import type { BusinessRow } from '@/db/rows';
import { useTranslation } from '@/i18n/I18nProvider';
import { IconBadge } from '@/ui/badges';
import { OutlineButton } from '@/ui/buttons';
import { Field } from '@/ui/fields';
import { icons } from '@/ui/icons';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { GlassCard } from '@/ui/screen';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';

interface ReferralCardProps {
  business: BusinessRow;
  reload: () => Promise<void>;
  onFocus: () => void;
}

/** Who recommended the service to the business. It is said once. */
export function ReferralCard({ business, reload, onFocus }: ReferralCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { tellSuccess, tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [typed, setTyped] = useState('');
  // Spaces alone count as nothing typed: they leave an empty string, which keeps the button
  // disabled.
  const code = typed.trim();

  // This return stands below the hooks, as React needs the same hooks in the same order when a
  // reload turns the form into the notice.
  if (business.referred_by_code_id) {
    return (
      <GlassCard style={styles.referred}>
        <IconBadge d={icons.check} size={42} />
        <View style={{ flex: 1 }}>
          <AText w={600} size="item">
            {t('businessProfile.referredTag')}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {t('businessProfile.referredSubtitle')}
          </AText>
        </View>
      </GlassCard>
    );
  }

  const apply = () =>
    submit(async () => {
      const reply = await applyReferralCode(business.id, code);
      // A refusal comes back as a reply and is not thrown, so it has to be told here.
      if (!reply.success) {
        await tellFailure(reply.errorMessage);
        return;
      }
      await tellSuccess(t('businessProfile.referralCodeSuccess'));
      setTyped('');
      await reload();
    });

  return (
    <GlassCard pad={[8, 16, 18]}>
      <Field
        label={t('businessProfile.referralCodeTitle')}
        placeholder={t('businessProfile.referralCodePlaceholder')}
        value={typed}
        onChangeText={setTyped}
        onFocus={onFocus}
        autoCapitalize="characters"
        autoCorrect={false}
      />
      <OutlineButton
        label={t('businessProfile.referralCodeApply')}
        disabled={!code || busy}
        onPress={apply}
        style={{ marginTop: 14 }}
      />
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  referred: { flexDirection: 'row', alignItems: 'center', gap: 14 },
});
