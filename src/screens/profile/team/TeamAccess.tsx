import type { ReactNode } from 'react';
import { useParams } from '@/navigation/useNavigation';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { AubeScreen } from '@/ui/screen';
import { useBusinessPermission } from '@/ui/useBusinessPermission';

/** Holds back a screen of the team, with all that it loads, until it is sure that the user manages the team. */
export function TeamAccess({ children }: { children: ReactNode }) {
  const { businessId, userId } = useParams<'InviteEmployee'>();
  const { allowed, loading } = useBusinessPermission(businessId, userId, 'ACCES_GERER');
  if (loading) return <AubeScreen />;
  return allowed ? children : <AccessDeniedView screen="InviteEmployee" />;
}
