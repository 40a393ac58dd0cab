import { useState } from 'react';
import {
  type CapabilityArticle,
  type EconomicCapability,
  type EconomicPublication,
  getCapabilityArticles,
  getCapabilityEconomicPublications,
  getEconomicCapability,
} from '@/api/capacities';
import type { ApiResult } from '@/api/client';
import { useParams } from '@/navigation/useNavigation';
import { getArticlesByBusiness } from '@/services/catalogue/articles';
import { useFocusLoad } from '../useFocusLoad';
import { chooseHeldPublication } from './publication';

/** One capacity, as the service last told it. */
export function useCapacite() {
  const { businessId, capacityId } = useParams<'CapaciteDetail'>();
  const [capacity, setCapacity] = useState<EconomicCapability | null>(null);
  const [publication, setPublication] = useState<EconomicPublication | null>(null);
  const [articles, setArticles] = useState<CapabilityArticle[]>([]);
  const [catalogue, setCatalogue] = useState<CapabilityArticle[]>([]);

  const loadArticles = async (): Promise<ApiResult<{ articles: CapabilityArticle[] }>> => {
    const reply = await getCapabilityArticles(capacityId);
    if (reply.data) setArticles(reply.data.articles);
    return reply;
  };

  const load = useFocusLoad(async () => {
    const reply = await getEconomicCapability(capacityId);
    if (reply.data) setCapacity(reply.data);
    const { data: publications } = await getCapabilityEconomicPublications(capacityId);
    if (publications?.length) setPublication(chooseHeldPublication(publications));
    await loadArticles();
    setCatalogue(await getArticlesByBusiness(businessId));
    return reply;
  });

  return {
    load,
    capacity,
    setCapacity,
    publication,
    setPublication,
    articles,
    loadArticles,
    catalogue,
  };
}

export type Capacite = ReturnType<typeof useCapacite>;
