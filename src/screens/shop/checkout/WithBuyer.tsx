import type { ReactNode } from 'react';
import { useTranslation } from '@/i18n/I18nProvider';
import { getBusinessById } from '@/services/accounts/businesses';
import {
  type ReseauIdentity,
  ReseauIdentityProvider,
  useReseauIdentity,
} from '@/services/accounts/reseauIdentity';
import { useSession } from '@/services/accounts/session';
import { AccessDeniedView } from '@/ui/AccessDeniedView';
import { AubeHeader } from '@/ui/header';
import { LoadingBars } from '@/ui/LoadingBars';
import { Notice } from '@/ui/notices';
import { AubeScreen } from '@/ui/screen';
import { useBusinessPermission } from '@/ui/useBusinessPermission';
import { useRecords } from '@/ui/useRecords';

/** The person or the business that buys. */
export type Buyer = Pick<ReseauIdentity, 'id' | 'name' | 'isPersonal'>;

interface WithBuyerProps {
  title: string;
  /** The name of the screen's help guide. */
  screen: string;
  /** The business that restocks with this order, whoever the user is in the network now. */
  reapproFor?: { businessId: string };
  children: (buyer: Buyer) => ReactNode;
}

/** Draws a checkout once it is certain who buys, and that they may: until then nothing can be sent or paid. */
export function WithBuyer({ reapproFor, ...checkout }: WithBuyerProps) {
  const { userId } = useSession();
  if (reapproFor) return <Restocking {...checkout} businessId={reapproFor.businessId} />;
  return (
    <ReseauIdentityProvider userId={userId}>
      <Identified {...checkout} />
    </ReseauIdentityProvider>
  );
}

function Restocking({ businessId: id, children, ...checkout }: WithBuyerProps & { businessId: string }) {
  const { data: business } = useRecords(`buyer:${id}`, () => getBusinessById(id));
  if (!business) return <Waiting {...checkout} />;
  return (
    <BusinessBuyer businessId={id} {...checkout}>
      {() => children({ id, name: business.business_name, isPersonal: false })}
    </BusinessBuyer>
  );
}

function Identified({ title, screen, children }: WithBuyerProps) {
  const { t } = useTranslation();
  const { activeIdentity: buyer, loading } = useReseauIdentity();
  if (buyer?.isPersonal) return children(buyer);
  if (buyer) {
    return (
      <BusinessBuyer businessId={buyer.id} title={title} screen={screen}>
        {() => children(buyer)}
      </BusinessBuyer>
    );
  }
  return (
    <Waiting title={title} screen={screen}>
      {!loading && <Notice>{t('commander.genericError')}</Notice>}
    </Waiting>
  );
}

function BusinessBuyer({
  businessId,
  title,
  screen,
  children,
}: Omit<WithBuyerProps, 'children'> & { businessId: string; children: () => ReactNode }) {
  const { userId } = useSession();
  const { allowed, loading } = useBusinessPermission(businessId, userId, 'RESEAU_ACHETER');
  if (loading) return <Waiting title={title} screen={screen} />;
  return allowed ? children() : <AccessDeniedView screen={screen} />;
}

const Waiting = ({
  title,
  screen,
  children,
}: Omit<WithBuyerProps, 'children'> & { children?: ReactNode }) => (
  <AubeScreen>
    <AubeHeader title={title} screen={screen} />
    {children || <LoadingBars />}
  </AubeScreen>
);
