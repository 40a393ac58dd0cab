import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import {
  type CommissionProgram,
  getMyCommissionPrograms,
  respondToProgramInvitation,
} from '@/api/commissions';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { AubeHeader } from '@/ui/header';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { OfflineBanner } from '@/ui/OfflineBanner';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useReplies } from '@/ui/useReplies';
import { useSubmitGuard } from '@/ui/useSubmitGuard';
import { roundedPercent } from '../commissionProgramManage/rate';
import { NoConnection } from '../NoConnection';

/** The programs of partners for which a business, or the user, recommends. */
export function MesProgrammesScreen() {
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const paddingBottom = useScrollEnd();
  const { businessId } = useParams<'MesProgrammes'>() ?? {};
  const { replies, isStale, readAt, loading, reload } = useReplies(`mesProgrammes:${businessId ?? ''}`, {
    mine: () => getMyCommissionPrograms(businessId),
  });
  const programs = replies.mine?.programs;
  const memberships = programs?.filter(({ status }) => status !== 'PENDING') ?? [];

  return (
    <AubeScreen>
      <AubeHeader title={t('mesProgrammes.title')} screen="MesProgrammes" />
      <ScrollView contentContainerStyle={{ paddingBottom }}>
        <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
          {t('mesProgrammes.subtitle')}
        </AText>
        {loading && <LoadingBars count={3} height={72} />}
        {!loading && !programs && <NoConnection />}
        {programs && isStale && <OfflineBanner readAt={readAt} />}
        {programs?.length === 0 && <EmptyList>{t('mesProgrammes.noProgramsYet')}</EmptyList>}
        {programs
          ?.filter(({ status }) => status === 'PENDING')
          .map((program) => (
            <Invitation key={program.id} program={program} onAnswered={reload} />
          ))}
        {memberships.length > 0 && (
          <ListCard>
            {memberships.map((program) => (
              <ListRow
                key={program.id}
                title={program.business_name}
                subtitle={termsOf(program)}
                onPress={() => {
                  if (!program.boutique_slug) return;
                  navigation.navigate('Boutique', {
                    slug: program.boutique_slug,
                    recommendationProgramId: program.id,
                    recommendationIdentityId: businessId,
                  });
                }}
              />
            ))}
          </ListCard>
        )}
      </ScrollView>
    </AubeScreen>
  );
}

const termsOf = ({ name, commission_rate }: CommissionProgram): string =>
  `${name} · ${roundedPercent(commission_rate)}%`;

interface InvitationProps {
  program: CommissionProgram;
  onAnswered: () => Promise<void>;
}

function Invitation({ program, onAnswered }: InvitationProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const { businessId } = useParams<'MesProgrammes'>() ?? {};
  const { tellFailure } = useOutcomeDialogs();
  const guard = useSubmitGuard();
  const [busy, setBusy] = useState(false);
  const respond = (accept: boolean) =>
    guard(async () => {
      setBusy(true);
      const { success, errorMessage } = await respondToProgramInvitation(program.id, accept, businessId);
      if (!success) await tellFailure(errorMessage);
      await onAnswered();
      setBusy(false);
    });
  return (
    <GlassCard style={styles.invitation}>
      <View style={styles.head}>
        <AText w={700} size="body" style={styles.fill}>
          {t('mesProgrammes.pendingInvitation')}
        </AText>
        <Tag label={t('mesProgrammes.newTag')} tone="amber" />
      </View>
      <AText w={600} size="item" style={{ color: palette.brand }}>
        {program.business_name}
      </AText>
      <AText size="detail" style={{ color: palette.muted }}>
        {termsOf(program)}
      </AText>
      <View style={styles.head}>
        <OutlineButton
          label={t('interactionDetail.declineButton')}
          disabled={busy}
          onPress={() => respond(false)}
          style={styles.fill}
        />
        <HeroButton
          label={t('interactionDetail.acceptButton')}
          disabled={busy}
          onPress={() => respond(true)}
          style={styles.fill}
        />
      </View>
    </GlassCard>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  subtitle: { marginTop: 14, marginHorizontal: 26, lineHeight: 21 },
  invitation: { gap: 6 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 4 },
});
