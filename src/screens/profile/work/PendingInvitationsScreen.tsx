/*
 * Shows a user what concerns them as an employee: the invitations that wait for an answer, and the
 * ways to their CV and wage. Invitations and CV summary are read apart, and an answered invitation
 * has only the first read again. With no invitation to show, the screen tells a reliable empty
 * list from one that could not be read, and offers a number to add or another try. Accepting goes
 * through the server first, then fetches the business onto the phone, and ends either inside that
 * business or back in the list.
 */
import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { loadToken } from '@/api/sessionStorage';
import {
  acceptInvitation,
  type CvSummary,
  declineInvitation,
  getCvSummary,
  getPendingInvitations,
  type PendingInvitation,
} from '@/api/team';
import { useTranslation } from '@/i18n/I18nProvider';
import type { Translate } from '@/i18n/translate';
import { useNavigation } from '@/navigation/useNavigation';
import { useSignInFirst } from '@/screens/accounts/signInFirst';
import { useCatchUp } from '@/screens/accounts/useCatchUp';
import { getBusinessById } from '@/services/accounts/businesses';
import { useSession } from '@/services/accounts/session';
import { getUserById } from '@/services/accounts/users';
import { bringBusiness } from '@/sync/myBusinesses';
import { IconBadge } from '@/ui/badges';
import { HeroButton, LinkText, OutlineButton } from '@/ui/buttons';
import { EmptyList } from '@/ui/EmptyList';
import { FormFrame } from '@/ui/FormFrame';
import { FieldError } from '@/ui/fields';
import { AubeHeader } from '@/ui/header';
import { icons } from '@/ui/icons';
import { BusinessLogo } from '@/ui/LetterTile';
import { ListCard } from '@/ui/ListCard';
import { ListRow } from '@/ui/ListRow';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AubeScreen, GlassCard } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { AText, SectionLabel } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useRecords } from '@/ui/useRecords';
import { useReplies } from '@/ui/useReplies';
import { useSubmission } from '@/ui/useSubmission';
import { useEnterBusiness } from '../useEnterBusiness';
import { roleLabel } from './roleLabel';

/** What concerns the user as somebody's employee: invitations, the own CV, the own wage. */
export function PendingInvitationsScreen() {
  const { businessId, userId } = useSession();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const catchUp = useCatchUp();
  // The catching up is started but not waited for, and its failure is dropped: the invitations
  // neither wait for it nor fail with it.
  const invited = useReplies('invitations', {
    pending: async () => {
      // Also what was accepted on another phone, or on a line that broke off.
      catchUp(userId, businessId).catch(() => {});
      return getPendingInvitations();
    },
  });
  const cv = useReplies('cvSummary', { summary: () => getCvSummary(userId) });
  // No reply looks like an empty list here. That is why `isStale` is asked further down before the
  // screen claims that there are no invitations.
  const invitations = invited.replies.pending?.invitations ?? [];
  return (
    <AubeScreen>
      <AubeHeader title={t('employeeSpace.title')} screen="PendingInvitations" />
      <FormFrame>
        <AText size="message" style={[styles.subtitle, { color: palette.muted }]}>
          {t('employeeSpace.subtitle')}
        </AText>
        {invited.loading || cv.loading ? (
          <LoadingBars count={2} />
        ) : (
          <>
            {invitations.length > 0 && <SectionLabel>Invitations en attente</SectionLabel>}
            {invitations.map((invitation) => (
              <InvitationCard key={invitation.id} invitation={invitation} onAnswered={invited.reload} />
            ))}
            <ListCard>
              <ListRow
                picture={<IconBadge d={icons.document} />}
                title={t('employeeSpace.cvCardTitle')}
                subtitle={describeCv(cv.replies.summary, t)}
                wraps
                onPress={() => navigation.navigate('EmployeeCv', { userId })}
              />
              <ListRow
                picture={<IconBadge d={icons.cash} tone="orange" />}
                title={t('employeeSpace.salaireCardTitle')}
                subtitle={t('employeeSpace.salaireCardSubtitle')}
                wraps
                onPress={() => navigation.navigate('SalaireJuste', { userId })}
              />
            </ListCard>
            {invitations.length === 0 &&
              (invited.isStale ? <UnreadInvitations onRetry={invited.reload} /> : <NoInvitations />)}
          </>
        )}
      </FormFrame>
    </AubeScreen>
  );
}

/** One may be waiting, and the service hasn't said. */
function UnreadInvitations({ onRetry }: { onRetry: () => Promise<void> }) {
  const { t } = useTranslation();
  const { palette } = useAube();
  const signInFirst = useSignInFirst();
  // Taken as signed in until the stored token has been looked up, so the link first offers a plain
  // retry and changes to confirming the number only if no token is found.
  const [isSignedIn, setSignedIn] = useState(true);
  // What `showAnswer` returns becomes the effect's cleanup.
  useEffect(() => showAnswer(loadToken(), (token) => setSignedIn(token !== null)), []);
  const { busy, error, submit } = useSubmission();
  // Going through `submit` gives the link its spinner and puts a failure into `error`, shown above
  // it.
  const retry = () =>
    submit(async () => {
      // The list is read again only if `signInFirst` answers that it had nothing to do; otherwise
      // the user is on the way to signing in and a read now would be too early.
      if (!(await signInFirst('PendingInvitations'))) await onRetry();
    });
  return (
    <>
      <EmptyList>{t('employeeSpace.invitationsUnread')}</EmptyList>
      {error && <Notice>{error}</Notice>}
      <View style={{ marginTop: 14 }}>
        {busy ? (
          <ActivityIndicator color={palette.brand} />
        ) : (
          <LinkText
            label={t(isSignedIn ? 'common.retry' : 'employeeSpace.confirmNumber')}
            color={palette.brand}
            onPress={retry}
          />
        )}
      </View>
    </>
  );
}

/** Invitations go to a phone number: who signed up without one gets none. */
function NoInvitations() {
  const { businessId, userId } = useSession();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  // The record is read from the phone. Until it is there, `user` is undefined and no number is
  // asked for, so the link doesn't flash up for somebody who has one.
  const { data: user } = useRecords(`user:${userId}`, () => getUserById(userId));
  return (
    <>
      <EmptyList>{t('employeeSpace.noInvitations')}</EmptyList>
      {user && !user.phone_number && (
        <View style={{ marginTop: 14, marginHorizontal: 32 }}>
          <LinkText
            label={t('employeeSpace.addNumber')}
            color={palette.brand}
            onPress={() =>
              navigation.navigate('Settings', { businessId, userId, edit: 'phone', leadsBack: true })
            }
          />
        </View>
      )}
    </>
  );
}

/**
 * Builds the line under the CV entry from whatever is known. Two businesses with 3 reviews
 * averaging 4 give the plural text followed by the suffix with '4.0' and 3; without reviews the
 * suffix is left out.
 */
function describeCv(summary: CvSummary | undefined, t: Translate): string {
  // Covers a summary that has not come as well as a count of 0; both invite the user to discover
  // the CV.
  if (!summary?.businessCount) return t('employeeSpace.cvCardDiscoverSubtitle');
  const { businessCount: count, reviewCount, averageRating } = summary;
  const businesses = t(
    count > 1 ? 'employeeSpace.cvCardBusinessCountPlural' : 'employeeSpace.cvCardBusinessCount',
    { count },
  );
  // Has to come before the average is formatted, as an average has no meaning without reviews.
  if (!reviewCount) return businesses;
  const rating = averageRating.toFixed(1);
  return businesses + t('employeeSpace.cvCardReviewsSuffix', { rating, count: reviewCount });
}

interface InvitationCardProps {
  invitation: PendingInvitation;
  /**
   * Called once the server has taken the answer and nothing else leads away from the screen; here
   * it reads the invitations again, which is how the card goes.
   */
  onAnswered: () => Promise<void>;
}

function InvitationCard({ invitation, onAnswered }: InvitationCardProps) {
  const { t } = useTranslation();
  const { palette } = useAube();
  // The hook belongs to the card, so each invitation has its own spinner and its own error, and
  // answering one doesn't block the others.
  const { busy, error, accept, decline } = useInvitationAnswer(invitation, onAnswered);
  // The position is what the inviter called the work; the label of the role steps in when there is
  // none.
  const { business_name: name, logo_uri: logoUri, position_label: position, role } = invitation;
  return (
    <GlassCard mt={10}>
      <View style={styles.business}>
        <BusinessLogo name={name} logoUri={logoUri} size={48} />
        <View style={{ flex: 1 }}>
          <AText w={600} size="lead">
            {name}
          </AText>
          <AText size="detail" style={{ color: palette.muted }}>
            {t('employeeSpace.rolePendingLabel', { role: position ?? roleLabel(role, t) })}
          </AText>
        </View>
      </View>
      <FieldError>{error}</FieldError>
      <HeroButton
        label={t('employeeSpace.acceptButton')}
        loading={busy}
        onPress={accept}
        style={{ marginTop: 14 }}
      />
      <OutlineButton
        label={t('employeeSpace.declineButton')}
        danger
        disabled={busy}
        onPress={decline}
        style={{ marginTop: 10 }}
      />
    </GlassCard>
  );
}

/**
 * Both answers share one `submit`, and with it one `busy` and one `error`: while either is on its
 * way the card shows as busy.
 */
function useInvitationAnswer(invitation: PendingInvitation, onAnswered: () => Promise<void>) {
  // This `businessId` is the business the user is in now, not the one that invites; that one is
  // `invitation.business_id`.
  const { businessId, userId } = useSession();
  const { t } = useTranslation();
  const enterBusiness = useEnterBusiness();
  const { tellSuccess } = useOutcomeDialogs();
  const { busy, error, submit } = useSubmission();

  const accept = () =>
    submit(async () => {
      const reply = await acceptInvitation(invitation.id);
      // Thrown so that `submit` can show it on the card. Nothing after it runs, so the invitation
      // stays and can be answered again.
      if (!reply.success) throw new Error(reply.errorMessage ?? t('inviteEmployee.genericError'));
      // From here on the invitation is accepted on the server. A failure to fetch the business
      // therefore comes back as false instead of an exception, which would make the acceptance
      // look refused.
      const isHere = await bring(invitation, userId);
      // Who has come for this has no shop of their own to stay in.
      if (isHere && !(await getBusinessById(businessId))?.business_name) {
        // The record can be counted on because `bring` has just succeeded. This way out skips both
        // the dialog and the reading of the list, since the user moves on into the business.
        return enterBusiness(userId, (await getBusinessById(invitation.business_id))!);
      }
      // Reached by users who already have a named business, and by anyone whose new one could not
      // be fetched yet; the text differs accordingly.
      await tellSuccess(
        'Invitation acceptée',
        isHere
          ? 'Ce commerce apparaît maintenant dans votre liste de commerces.'
          : 'Ce commerce apparaîtra dans votre liste dès que la connexion sera revenue.',
      );
      // Comes after the dialog, because the new list may take this card away.
      await onAnswered();
    });

  const decline = () =>
    submit(async () => {
      const reply = await declineInvitation(invitation.id);
      if (!reply.success) throw new Error(reply.errorMessage ?? t('inviteEmployee.genericError'));
      // Declining changes nothing on the phone, so reading the list again is all there is to do.
      await onAnswered();
    });

  return { busy, error, accept, decline };
}

/** Whether the business is among the user's own now. */
async function bring({ id, business_id, role }: PendingInvitation, userId: string): Promise<boolean> {
  try {
    // The invitation's own id serves as the id of the membership, which is active from the
    // acceptance on. `as const` keeps 'ACTIVE' a literal type instead of a plain string.
    const membership = { membership_id: id, membership_role: role, membership_status: 'ACTIVE' } as const;
    await bringBusiness({ id: business_id, ...membership }, userId);
    // True only after `bringBusiness` has finished, as the caller reads the business from the
    // phone right afterwards.
    return true;
  } catch (error) {
    // The error goes no further than the log; the user learns from the dialog that the business
    // will appear later.
    console.warn('[PendingInvitationsScreen] echec sync apres acceptation', error);
    return false;
  }
}

const styles = StyleSheet.create({
  subtitle: { marginHorizontal: 26, marginTop: 14 },
  business: { flexDirection: 'row', alignItems: 'center', gap: 14 },
});
