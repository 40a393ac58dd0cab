import { useState } from 'react';
import { getEconomicCapability, getEconomicPublication } from '@/api/capacities';
import { type EconomicOpportunity, getEconomicNeed, getMyEconomicOpportunities } from '@/api/economy';
import { useTranslation } from '@/i18n/I18nProvider';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { EmptyList } from '@/ui/EmptyList';
import { Press } from '@/ui/press';
import { AText } from '@/ui/text';
import { opportunityStatuses } from '../opportunityStatuses';
import { PageRow, PageTitle, PlainCard, PlainPage, StatusBadge } from '../PlainPage';
import { useFocusLoad } from '../useFocusLoad';

interface Entry {
  opportunity: EconomicOpportunity;
  /** Empty when they could not be read. */
  need: string;
  capacity: string;
}

/** Where a need meets what somebody can do, one of them being the user. */
export function MesOpportunitesScreen() {
  const { t } = useTranslation();
  const navigation = useNavigation();
  const person = useParams<'MesOpportunites'>();
  const [entries, setEntries] = useState<Entry[] | null>(null);
  const load = useFocusLoad(async () => {
    const reply = await getMyEconomicOpportunities();
    if (reply.data) setEntries(await Promise.all(reply.data.map(complete)));
    return reply;
  });
  return (
    <PlainPage load={load} hasContent={entries !== null}>
      <PageTitle>{t('reseau.myOpportunitiesTitle')}</PageTitle>
      {entries?.length === 0 && <EmptyList>{t('reseau.myOpportunitiesEmpty')}</EmptyList>}
      {entries?.map(({ opportunity: { id, status }, need, capacity }) => {
        const [key, color] = opportunityStatuses[status] ?? [];
        const label = key && t(key);
        const title = capacity || t('reseau.opportuniteDetailTitle');
        return (
          <Press
            key={id}
            label={[title, label, need].filter(Boolean).join(', ')}
            onPress={() => navigation.navigate('OpportuniteDetail', { ...person, opportunityId: id })}
          >
            <PlainCard>
              <PageRow>
                <AText w={600} size="lead" numberOfLines={1} style={{ flexShrink: 1 }}>
                  {title}
                </AText>
                <StatusBadge label={label} color={color} />
              </PageRow>
              {need ? (
                <AText size="body" numberOfLines={2}>
                  {need}
                </AText>
              ) : null}
            </PlainCard>
          </Press>
        );
      })}
    </PlainPage>
  );
}

async function complete(opportunity: EconomicOpportunity): Promise<Entry> {
  const [need, capacity] = await Promise.all([
    getEconomicNeed(opportunity.needId),
    readCapacityName(opportunity.publicationIds[0]),
  ]);
  return { opportunity, need: need.data?.description ?? '', capacity };
}

async function readCapacityName(publicationId: string | undefined): Promise<string> {
  const { data: publication } = publicationId ? await getEconomicPublication(publicationId) : {};
  const { data: capacity } = publication ? await getEconomicCapability(publication.capacityId) : {};
  return capacity?.name ?? '';
}
