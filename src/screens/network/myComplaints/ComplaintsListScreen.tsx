import { StyleSheet, View } from 'react-native';
import { type Complaint, getMyComplaints, getTrustStatus } from '@/api/complaints';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { formatDateLong, formatTime, isMoment } from '@/services/dates';
import { AubeHeader } from '@/ui/header';
import { LongList } from '@/ui/LongList';
import { Notice } from '@/ui/notices';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag, type TagTone } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';

/** The problems that somebody has reported, and whether they are under watch themselves. */
export function ComplaintsListScreen() {
  const { identityId } = useParams<'MyComplaints'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  const { replies, loading } = useReplies<{
    complaints: { complaints: Complaint[] };
    trust: { trustLevel: string };
  }>(`complaints:${identityId}`, {
    complaints: () => getMyComplaints(identityId),
    trust: () => getTrustStatus(identityId),
  });
  const isWatched = (replies.trust?.trustLevel ?? 'NONE') !== 'NONE';
  return (
    <AubeScreen>
      <AubeHeader title={t('complaint.listTitle')} screen="MyComplaints" />
      <LongList
        data={replies.complaints?.complaints ?? []}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <ComplaintCard complaint={item} />}
        contentContainerStyle={{ paddingBottom: scrollEnd }}
        ListHeaderComponent={
          isWatched ? (
            <Notice>{`${t('complaint.watchBannerTitle')} — ${t('complaint.watchBannerText')}`}</Notice>
          ) : null
        }
        ListEmptyComponent={
          loading ? null : (
            <GlassCard pad={[24, 20]}>
              <AText size="body" style={{ color: palette.muted, textAlign: 'center' }}>
                {t('complaint.emptyList')}
              </AText>
            </GlassCard>
          )
        }
      />
    </AubeScreen>
  );
}

const tones: Partial<Record<string, TagTone>> = { OUVERTE: 'red', EN_COURS: 'amber', RESOLUE: 'green' };

function ComplaintCard({ complaint }: { complaint: Complaint }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { reasonCategory, status, businessName, createdAt, reasonDetail } = complaint;
  const date = isMoment(createdAt)
    ? `${formatDateLong(createdAt, language)}, ${formatTime(createdAt, language)}`
    : '';
  return (
    <GlassCard>
      <View style={styles.head}>
        <AText w={700} size="body" style={styles.reason}>
          {t(`complaint.reason.${reasonCategory}`)}
        </AText>
        <Tag label={t(`complaint.status.${status}`)} tone={tones[status]} />
      </View>
      <AText size="detail" style={{ color: palette.muted, marginTop: 6 }}>
        {`${businessName} — ${date}`}
      </AText>
      {reasonDetail ? (
        <AText size="message" style={{ marginTop: 8, lineHeight: 21 }}>
          {reasonDetail}
        </AText>
      ) : null}
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  reason: { flex: 1 },
});
