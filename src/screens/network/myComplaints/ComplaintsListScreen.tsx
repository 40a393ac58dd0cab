/*
 * Shows the complaints of one or several identities in a single list, under a notice if at least
 * one identity is being watched. Two requests per identity go through one shared load, whose
 * replies are then flattened: complaints into the list, trust levels into one yes or no. Nothing
 * is kept in the screen's own state, so both are worked out again from the replies at each render.
 */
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

/** What the service tells of one identity, in two replies. */
type Told = { complaints?: Complaint[]; trustLevel?: string };

/** The problems that somebody has reported, in whatever name, and whether they are under watch themselves. */
export function ComplaintsListScreen() {
  const { identityId, otherIdentityIds = [] } = useParams<'MyComplaints'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const scrollEnd = useScrollEnd();
  const identityIds = [identityId, ...otherIdentityIds];
  // The key joins the ids with commas, as in "complaints:awa,shop", so another set of identities
  // has another key. The two prefixes keep both replies for one id apart in the record.
  const { replies, loading } = useReplies<Record<string, Told>>(
    `complaints:${identityIds}`,
    Object.fromEntries(
      identityIds.flatMap((id) => [
        [`complaints:${id}`, () => getMyComplaints(id)],
        [`trust:${id}`, () => getTrustStatus(id)],
      ]),
    ),
  );
  // A reply that is null becomes an empty object, so it adds no complaint and no watch, and the
  // others still count.
  const told = Object.values(replies).map((reply) => reply ?? {});
  // Replies that carry complaints have no trust level and count as "NONE" here.
  const isWatched = told.some(({ trustLevel = 'NONE' }) => trustLevel !== 'NONE');
  const complaints = told.flatMap((reply) => reply.complaints ?? []);
  // Each list begins with its latest one.
  if (otherIdentityIds.length > 0) {
    // The sort works in place, on the new array that flatMap made, so the replies themselves keep
    // their order. With a single identity the order of the service stands.
    complaints.sort((a, b) => Date.parse(b.createdAt) - Date.parse(a.createdAt));
  }
  // The text for an empty list waits until loading is over, so it doesn't claim that there are no
  // complaints while replies are still under way.
  return (
    <AubeScreen>
      <AubeHeader title={t('complaint.listTitle')} screen="MyComplaints" />
      <LongList
        data={complaints}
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

/**
 * A status without an entry gives an undefined tone, and its tag still shows the label.
 */
const tones: Partial<Record<string, TagTone>> = { OUVERTE: 'red', EN_COURS: 'amber', RESOLUE: 'green' };

function ComplaintCard({ complaint }: { complaint: Complaint }) {
  const { t, language } = useTranslation();
  const { palette } = useAube();
  const { reasonCategory, status, businessName, createdAt, reasonDetail } = complaint;
  // A moment that can't be read leaves the date empty rather than dropping the card.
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

/**
 * The reason takes the width that the tag leaves, so a long one wraps instead of pushing the tag
 * out.
 */
const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'flex-start', justifyContent: 'space-between', gap: 12 },
  reason: { flex: 1 },
});
