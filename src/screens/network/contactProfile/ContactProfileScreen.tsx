import { useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet } from 'react-native';
import type { ApiResult } from '@/api/client';
import { getOtherParticipant, type OtherParticipant } from '@/api/conversations';
import { getPublicProfile } from '@/api/network';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { createCustomer, findCustomerByPhone } from '@/services/sales/customers';
import { Avatar } from '@/ui/badges';
import { HeroButton, OutlineButton } from '@/ui/buttons';
import { friendlyError } from '@/ui/friendlyError';
import { AubeHeader } from '@/ui/header';
import { Icon } from '@/ui/icon';
import { icons } from '@/ui/icons';
import { Notice } from '@/ui/notices';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { AubeScreen, GlassCard, useScrollEnd } from '@/ui/screen';
import { showAnswer } from '@/ui/showAnswer';
import { Tag } from '@/ui/tags';
import { AText } from '@/ui/text';
import { useAube } from '@/ui/theme';
import { useSubmission } from '@/ui/useSubmission';

interface Contact {
  other: OtherParticipant | null;
  /** Of the open business. */
  isCustomer: boolean;
}

/** Whom the user talks with. */
export function ContactProfileScreen() {
  const { interactionId, businessId, ownIdentityId } = useParams<'ContactProfile'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const [contact, setContact] = useState<Contact | null>(null);

  useEffect(
    () =>
      showAnswer(
        readContact(ownIdentityId ? readOwn(ownIdentityId) : getOtherParticipant(interactionId), businessId),
        setContact,
        () => setContact({ other: null, isCustomer: false }),
      ),
    [interactionId, businessId, ownIdentityId],
  );

  if (contact?.other) return <KnownContact other={contact.other} wasCustomer={contact.isCustomer} />;
  return (
    <AubeScreen>
      <AubeHeader title="Contact" screen="ContactProfile" />
      {contact ? (
        <Notice tone="amber">{t('contactProfile.notFound')}</Notice>
      ) : (
        <GlassCard pad={[34, 16]}>
          <ActivityIndicator color={palette.brand} />
        </GlassCard>
      )}
    </AubeScreen>
  );
}

/** One of the user's own identities as somebody to talk with. */
async function readOwn(identityId: string): Promise<ApiResult<OtherParticipant>> {
  const { data, ...reply } = await getPublicProfile(identityId);
  return { ...reply, data: data && { ...data, name: data.displayName ?? '', boutiqueSlug: null } };
}

async function readContact(
  answer: Promise<ApiResult<OtherParticipant>>,
  businessId: string | null,
): Promise<Contact> {
  const { data } = await answer;
  const isCustomer = data ? await isCustomerOf(businessId, data) : false;
  return { other: data ?? null, isCustomer };
}

const isCustomerOf = async (businessId: string | null, { phoneNumber }: OtherParticipant): Promise<boolean> =>
  Boolean(businessId && phoneNumber && (await findCustomerByPhone(businessId, phoneNumber)));

function KnownContact({ other, wasCustomer }: { other: OtherParticipant; wasCustomer: boolean }) {
  const { businessId, userId } = useParams<'ContactProfile'>();
  const { t } = useTranslation();
  const { palette } = useAube();
  const navigation = useNavigation();
  const scrollEnd = useScrollEnd();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [isAdded, setIsAdded] = useState(wasCustomer);
  const { name, phoneNumber, boutiqueSlug } = other;
  const isBusiness = other.sourceType === 'BUSINESS';
  const kind = isBusiness ? 'Commerce' : 'Personne';

  const add = () =>
    submit(async () => {
      try {
        if (!businessId) throw new Error("Ouvrez d'abord un commerce pour y ajouter ce client.");
        if (!(await isCustomerOf(businessId, other))) {
          await createCustomer({ businessId, createdByUserId: userId, fullName: name, phoneNumber });
        }
        setIsAdded(true);
      } catch (failure) {
        await tellFailure(friendlyError(failure));
      }
    });

  return (
    <AubeScreen>
      <AubeHeader title={kind} screen="ContactProfile" />
      <ScrollView contentContainerStyle={{ paddingBottom: scrollEnd }}>
        <GlassCard pad={[26, 20]} style={styles.card}>
          <Avatar name={name} size={84} index={isBusiness ? 2 : 4} />
          <AText w={700} size="title" style={styles.name}>
            {name}
          </AText>
          <Tag label={kind} tone={isBusiness ? 'blue' : 'green'} style={styles.tag} />
          {phoneNumber && (
            <AText size="body" style={{ color: palette.muted }}>
              {phoneNumber}
            </AText>
          )}
        </GlassCard>
        {isBusiness && boutiqueSlug && (
          <HeroButton
            label={t('contactProfile.viewBoutiqueButton')}
            onPress={() => navigation.navigate('Boutique', { slug: boutiqueSlug })}
            style={styles.button}
          />
        )}
        {isAdded ? (
          <GlassCard style={styles.added}>
            <Icon d={icons.check} color={palette.brand} size={20} stroke={2.4} />
            <AText w={600} size="body" style={{ color: palette.brand }}>
              Ajouté comme client
            </AText>
          </GlassCard>
        ) : (
          <OutlineButton
            label={busy ? '…' : '+ Ajouter comme client'}
            disabled={busy}
            onPress={add}
            style={styles.button}
          />
        )}
      </ScrollView>
    </AubeScreen>
  );
}

const styles = StyleSheet.create({
  card: { alignItems: 'center', gap: 10 },
  name: { textAlign: 'center', marginTop: 4 },
  tag: { alignSelf: 'center' },
  button: { marginHorizontal: 20, marginTop: 16 },
  added: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 8 },
});
