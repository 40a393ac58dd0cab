import type { ReactElement, ReactNode } from 'react';
import { useSession, useSessionOptional } from '@/services/accounts/session';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { AubeScreen } from '@/ui/screen';
import { AmountsIn } from '@/ui/useAmountFormat';
import { useAccess, useBusinessPermission } from '@/ui/useBusinessPermission';
import { ErrorBoundary } from './ErrorBoundary';
import { routes } from './routes';
import type { GuardedRoute, Route } from './routes/route';

interface FramedScreen {
  route: { name: string; params?: object };
  children: ReactElement;
}

/** What stands round every full screen: who may open it, and what happens when it can't be drawn. */
export function frameScreen({ route, children }: FramedScreen): ReactElement {
  const known = (routes as Record<string, Route | undefined>)[route.name];
  return (
    <ErrorBoundary params={route.params}>
      <InItsCurrency params={route.params}>
        {known && 'right' in known ? (
          <Guard route={known} guide={known.guide ?? route.name} params={route.params}>
            {children}
          </Guard>
        ) : (
          children
        )}
      </InItsCurrency>
    </ErrorBoundary>
  );
}

interface AboutBusiness {
  params?: { businessId?: unknown };
  children: ReactNode;
}

/** An owner may read in one of their businesses what another has sold: that one may count in another currency. */
function InItsCurrency({ params, children }: AboutBusiness) {
  const session = useSessionOptional();
  const named = params?.businessId;
  if (!session || typeof named !== 'string' || named === session.businessId) return children;
  return <InCurrencyOf businessId={named}>{children}</InCurrencyOf>;
}

function InCurrencyOf({ businessId, children }: { businessId: string; children: ReactNode }) {
  const access = useAccess(businessId, useSession().userId);
  if (access === undefined) return <AubeScreen />;
  return <AmountsIn currency={access?.currency}>{children}</AmountsIn>;
}

interface GuardProps extends AboutBusiness {
  route: GuardedRoute;
  guide: string;
}

/** The right counts in the business that the screen is about, else in the one that is open. */
function Guard({ route, guide, params, children }: GuardProps) {
  const session = useSessionOptional();
  const named = params?.businessId;
  const businessId = typeof named === 'string' ? named : (session?.businessId ?? '');
  const { allowed, loading } = useBusinessPermission(businessId, session?.userId ?? '', route.right);
  if (loading) return <AubeScreen />;
  return allowed ? children : <AccessDeniedView screen={guide} />;
}
