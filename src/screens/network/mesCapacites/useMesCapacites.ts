import { useState } from 'react';
import {
  createEconomicCapability,
  type EconomicCapability,
  getIdentityEconomicCapabilities,
} from '@/api/capacities';
import { askOnce, HOUR_MS } from '@/api/once';
import { useNavigation, useParams } from '@/navigation/useNavigation';
import { getBusinessById } from '@/services/accounts/businesses';
import { useOutcomeDialogs } from '@/ui/outcomeDialogs';
import { useSubmission } from '@/ui/useSubmission';
import { useFocusLoad } from '../useFocusLoad';

/** The user's capacities as the service lists them, and the declaration of a new one. */
export function useMesCapacites() {
  const { businessId, userId } = useParams<'MesCapacites'>();
  const [capacities, setCapacities] = useState<EconomicCapability[] | null>(null);
  const [businessName, setBusinessName] = useState('');
  const load = useFocusLoad(async () => {
    const reply = await getIdentityEconomicCapabilities(userId);
    if (reply.data) setCapacities(reply.data);
    const business = await getBusinessById(businessId);
    if (business) setBusinessName(business.business_name);
    return reply;
  });
  return { load, capacities, businessName, declaration: useDeclaration() };
}

function useDeclaration() {
  const { businessId, userId } = useParams<'MesCapacites'>();
  const navigation = useNavigation();
  const { tellFailure } = useOutcomeDialogs();
  const { busy, submit } = useSubmission();
  const [isOpen, setOpen] = useState(false);
  const [name, setName] = useState('');

  const declare = async () => {
    const wish = {
      purpose: 'capacity',
      subject: userId,
      content: name.trim(),
      needsReply: true,
      lastsMs: HOUR_MS,
    };
    const reply = await askOnce(wish, (key) => createEconomicCapability({ name: name.trim() }, key));
    if (!reply.data) return void (await tellFailure(reply.errorMessage));
    setOpen(false);
    setName('');
    if (navigation.isFocused()) {
      navigation.navigate('CapaciteDetail', { businessId, userId, capacityId: reply.data.id });
    }
  };

  return {
    isOpen,
    open: () => setOpen(true),
    /** The name stays for the next time. */
    close: () => setOpen(false),
    name,
    setName,
    busy,
    submit: () => {
      if (name.trim()) void submit(declare);
    },
  };
}
