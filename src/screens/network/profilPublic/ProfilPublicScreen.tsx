/*
 * Loads the public profile of an identity and shows its name, its kind and the capacities it has
 * published. The screen owns the loading and the state, while `Profile` only draws what it is
 * given. A missing profile is shown as a sentence within the page.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { getPublicProfile, type PublicProfile } from '@/api/network';
import { useTranslation } from '@/i18n/I18nProvider';
import { useParams } from '@/navigation/useNavigation';
import { EmptyList } from '@/ui/EmptyList';
import { AText } from '@/ui/text';
import { colors } from '@/ui/tokens';
import { MutedText, PageRow, PageTitle, PlainCard, PlainPage, StatusBadge } from '../PlainPage';
import { useFocusLoad } from '../useFocusLoad';

/** Who somebody is on the network, and what they can do for others. */
export function ProfilPublicScreen() {
  const { t } = useTranslation();
  const { identityId } = useParams<'ProfilPublic'>();
  const [profile, setProfile] = useState<PublicProfile | null>(null);
  // Each load replaces the profile, with null when the reply has no data, so an earlier profile
  // does not stay in view after a load that brought none.
  const load = useFocusLoad(async () => {
    const reply = await getPublicProfile(identityId);
    setProfile(reply.data ?? null);
    return reply;
  });
  // `hasContent` is set from the start, because the sentence for a missing profile counts as
  // content too.
  return (
    <PlainPage load={load} hasContent>
      {profile ? <Profile profile={profile} /> : <EmptyList>{t('reseau.publicProfileNotFound')}</EmptyList>}
    </PlainPage>
  );
}

function Profile({ profile }: { profile: PublicProfile }) {
  const { t } = useTranslation();
  const { displayName, sourceType } = profile;
  const publishedCapacities = profile.publishedCapacities ?? [];
  // Any source other than `BUSINESS` is labelled as an individual, and a missing name leaves the
  // title empty.
  return (
    <>
      <PageTitle>{displayName ?? ''}</PageTitle>
      <StatusBadge
        label={t(
          sourceType === 'BUSINESS' ? 'reseau.publicProfileBusiness' : 'reseau.publicProfileIndividual',
        )}
        color="primary"
      />
      <MutedText>{t('reseau.publicProfileCapacitiesLabel')}</MutedText>
      {publishedCapacities.length === 0 && <EmptyList>{t('reseau.publicProfileNoCapacities')}</EmptyList>}
      {publishedCapacities.map(({ id, name, description, availability }) => {
        // Only the exact value `AVAILABLE` counts; any other one, also a missing one, is shown as
        // not available.
        const isAvailable = availability === 'AVAILABLE';
        // The dot speaks by its colour alone, so it is offered to screen readers as an image with
        // a label.
        return (
          <PlainCard key={id}>
            <PageRow>
              <AText w={600} size="lead" style={{ flex: 1 }}>
                {name}
              </AText>
              <View
                accessible
                accessibilityRole="image"
                aria-label={t(
                  isAvailable ? 'reseau.capacityAvailabilityOn' : 'reseau.capacityAvailabilityOff',
                )}
                style={[styles.dot, { backgroundColor: isAvailable ? colors.success : colors.textMuted }]}
              />
            </PageRow>
            {description ? <AText size="body">{description}</AText> : null}
          </PlainCard>
        );
      })}
    </>
  );
}

const styles = StyleSheet.create({ dot: { width: 10, height: 10, borderRadius: 5 } });
