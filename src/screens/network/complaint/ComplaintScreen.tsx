import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { COMPLAINT_REASONS, type ComplaintReason, createComplaint } from '@/api/complaints';
import { HOUR_MS } from '@/api/once';
import { useTranslation } from '@/i18n/I18nProvider';
import { useAskBeforeDiscarding } from '@/navigation/useAskBeforeLeaving';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { BottomSheet } from '@/ui/BottomSheet';
import { HeroButton } from '@/ui/buttons';
import { FormFrame } from '@/ui/FormFrame';
import { AInput } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { Press } from '@/ui/press';
import { AubeScreen } from '@/ui/screen';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { textSize } from '@/ui/tokens';
import { useAskOnce } from '@/ui/useAskOnce';
import { useSubmission } from '@/ui/useSubmission';

/** Reports a problem with an order. */
export function ComplaintScreen() {
  const { businessId, sourceType, sourceEntityId, plaintiffIdentityId } = useParams<'Complaint'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const { tellSuccess, tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const askOnce = useAskOnce();
  const [reason, setReason] = useState<ComplaintReason | null>(null);
  const [detail, setDetail] = useState('');
  const [isPicking, setIsPicking] = useState(false);
  const [isSent, setIsSent] = useState(false);
  useAskBeforeDiscarding(!isSent && (reason !== null || detail.trim() !== ''));

  const send = (reasonCategory: ComplaintReason) =>
    submit(async () => {
      const complaint = {
        businessId,
        sourceType,
        sourceEntityId,
        plaintiffIdentityId,
        reasonCategory,
        reasonDetail: detail.trim() || undefined,
      };
      const content = `${reasonCategory} ${complaint.reasonDetail}`;
      const wish = { purpose: 'complaint', subject: sourceEntityId, content, lastsMs: HOUR_MS };
      const reply = await askOnce(wish, (key) => createComplaint(complaint, key));
      if (!reply.success) {
        await tellFailure(reply.errorMessage);
        return;
      }
      setIsSent(true);
      await tellSuccess(t('complaint.sentConfirmation'));
      if (navigation.isFocused()) navigation.goBack();
    });

  const reasonLabel = reason ? t(`complaint.reason.${reason}`) : t('complaint.reasonPlaceholder');
  const frame = { backgroundColor: palette.white, borderColor: palette.border };
  return (
    <AubeScreen>
      <AubeHeader title={t('complaint.screenTitle')} screen="Complaint" />
      <FormFrame
        bar={
          <HeroButton
            label={t('complaint.submitButton')}
            disabled={!reason}
            loading={busy}
            onPress={() => reason && send(reason)}
          />
        }
      >
        <SectionLabel>{t('complaint.reasonSectionLabel')}</SectionLabel>
        <Press label={reasonLabel} onPress={() => setIsPicking(true)} style={[styles.reason, frame]}>
          <AText
            w={reason ? 700 : 400}
            size="item"
            style={{ flex: 1, color: reason ? palette.ink : palette.placeholder }}
          >
            {reasonLabel}
          </AText>
          <Icon d={icons.down} color={palette.muted} size={20} stroke={2.2} />
        </Press>
        <SectionLabel>{t('complaint.detailSectionLabel')}</SectionLabel>
        <AInput
          multiline
          value={detail}
          onChangeText={setDetail}
          placeholder={t('complaint.detailPlaceholder')}
          aria-label={t('complaint.detailSectionLabel')}
          style={[styles.detail, frame]}
        />
      </FormFrame>
      <BottomSheet visible={isPicking} onClose={() => setIsPicking(false)}>
        <View style={[styles.handle, { backgroundColor: palette.border2 }]} />
        <AText w={700} size="title" accessibilityRole="header" style={styles.pickerTitle}>
          {t('complaint.pickerTitle')}
        </AText>
        {COMPLAINT_REASONS.map((code) => (
          <Press
            key={code}
            label={t(`complaint.reason.${code}`)}
            selected={code === reason}
            onPress={() => {
              setReason(code);
              setIsPicking(false);
            }}
            style={[styles.choice, { borderTopColor: palette.hairline }]}
          >
            <AText w={code === reason ? 700 : 400} size="body" style={{ flex: 1 }}>
              {t(`complaint.reason.${code}`)}
            </AText>
            {code === reason && <Icon d={icons.check} color={palette.brand} size={20} stroke={2.4} />}
          </Press>
        ))}
      </BottomSheet>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  reason: {
    minHeight: 56,
    marginHorizontal: 20,
    marginTop: 6,
    borderRadius: 18,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    paddingVertical: 10,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
  detail: {
    minHeight: 120,
    marginHorizontal: 20,
    marginTop: 6,
    borderRadius: 18,
    borderWidth: 1.5,
    paddingHorizontal: 16,
    paddingVertical: 14,
    fontSize: textSize.item,
    textAlignVertical: 'top',
  },
  handle: { alignSelf: 'center', width: 44, height: 5, borderRadius: 3, marginTop: -10, marginBottom: 16 },
  pickerTitle: { marginBottom: 10 },
  choice: {
    minHeight: 48,
    paddingVertical: 8,
    borderTopWidth: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
  },
});
