import { StyleSheet, View } from 'react-native';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { Field, FormLabel } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { PhoneNumberInput } from '@/ui/PhoneNumberInput';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { Pill } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { PermissionChecklist } from './PermissionChecklist';
import { NEW_POSITION, useInvitation } from './useInvitation';

/** Invites somebody by phone number to a position, and decides what the position may do. */
export function InviteEmployeeFormScreen() {
  const { businessId } = useParams<'InviteEmployeeForm'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const form = useInvitation(businessId);
  const isNew = form.choice === NEW_POSITION;
  return (
    <AubeScreen>
      <AubeHeader title={t('inviteEmployeeForm.title')} screen="InviteEmployee" />
      <FormFrame
        error={form.error ?? form.failure}
        bar={
          form.failure ? (
            <HeroButton label={t('common.retry')} onPress={form.load} />
          ) : (
            <HeroButton
              label={t(isNew ? 'inviteEmployeeForm.createAndSendButton' : 'inviteEmployeeForm.sendButton')}
              disabled={form.loading}
              loading={form.busy}
              onPress={form.send}
            />
          )
        }
      >
        {form.loading ? (
          <LoadingBars />
        ) : (
          <>
            <GlassCard pad={[4, 16, 16]}>
              <FormLabel>{t('inviteEmployee.phoneLabel')}</FormLabel>
              <PhoneNumberInput value={form.phoneNumber} onChangeValue={form.setPhoneNumber} />
              <FormLabel>{t('inviteEmployeeForm.positionLabel')}</FormLabel>
              <View style={styles.positions}>
                {form.positions.map((position) => (
                  <Pill
                    key={position.id}
                    label={position.label}
                    selected={position.id === form.choice}
                    onPress={() => form.choose(position)}
                  />
                ))}
                <Pill
                  label={t('inviteEmployeeForm.newPositionOption')}
                  selected={isNew}
                  onPress={form.chooseNew}
                />
              </View>
              {isNew && (
                <Field
                  label={t('positions.newLabelPlaceholder')}
                  value={form.name}
                  onChangeText={form.setName}
                  autoFocus
                  style={{ marginTop: 16 }}
                />
              )}
            </GlassCard>
            {form.choice !== null && (
              <GlassCard>
                <PermissionChecklist checked={form.checked} onChange={form.setChecked} />
              </GlassCard>
            )}
            <AText size="detail" style={[styles.note, { color: palette.muted }]}>
              {t('inviteEmployeeForm.catalogSharedNotice')}
            </AText>
          </>
        )}
      </FormFrame>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  positions: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  note: { marginHorizontal: 26, marginTop: 16, lineHeight: 20 },
});
