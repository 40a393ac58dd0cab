import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import type { BusinessRow } from '@/db/rows';
import { getAccess, onAccessNews } from './access';
import { getBusinessesForUser } from './businesses';
import { hasGrantedPermission } from './permissions';
import { getActiveReseauIdentity, getUserById, setActiveReseauIdentity } from './users';

/** Who a user can act as on the business network: the person, or a business they work for. */
export interface ReseauIdentity {
  id: string;
  name: string;
  isPersonal: boolean;
  /** The person, and a business that is theirs: not one where they are employed. */
  isOwned: boolean;
  logoUri: string | null;
  canNavigate: boolean;
}

interface Identities {
  activeIdentity: ReseauIdentity | null;
  availableIdentities: ReseauIdentity[];
  loading: boolean;
}

interface ReseauIdentityValue extends Identities {
  selectIdentity: (identity: ReseauIdentity) => Promise<void>;
}

const ReseauIdentityContext = createContext<ReseauIdentityValue | null>(null);

interface ReseauIdentityProviderProps {
  userId: string;
  /** Each time this turns true, the identities are read again: another one may have been chosen elsewhere. */
  isInView?: boolean;
  children: ReactNode;
}

export function ReseauIdentityProvider({ userId, isInView = true, children }: ReseauIdentityProviderProps) {
  const [identities, setIdentities] = useState<Identities>({
    activeIdentity: null,
    availableIdentities: [],
    loading: true,
  });

  useEffect(() => {
    if (!isInView) return;
    let current = true;
    const show = (changes: Partial<Identities>) => {
      if (current) setIdentities((shown) => ({ ...shown, ...changes }));
    };
    const load = () =>
      loadIdentities(userId)
        .then(show)
        .catch((error) => {
          console.warn('[reseau] identités illisibles', error);
          show({ loading: false });
        });
    void load();
    const stop = onAccessNews(load);
    return () => {
      current = false;
      stop();
    };
  }, [userId, isInView]);

  const selectIdentity = async (identity: ReseauIdentity) => {
    setIdentities((shown) => ({ ...shown, activeIdentity: identity }));
    await setActiveReseauIdentity(userId, identity.id);
  };

  return <ReseauIdentityContext value={{ ...identities, selectIdentity }}>{children}</ReseauIdentityContext>;
}

export function useReseauIdentity(): ReseauIdentityValue {
  const value = useContext(ReseauIdentityContext);
  if (!value) throw new Error('useReseauIdentity() appele hors de <ReseauIdentityProvider>.');
  return value;
}

async function loadIdentities(userId: string): Promise<Identities> {
  const [user, businesses] = await Promise.all([getUserById(userId), getBusinessesForUser(userId)]);
  const personal: ReseauIdentity = {
    id: userId,
    name: user?.first_name.trim() || 'Moi',
    isPersonal: true,
    isOwned: true,
    logoUri: user?.photo_uri ?? null,
    canNavigate: true,
  };
  const ofBusinesses = await Promise.all(businesses.map((business) => identityOf(business, userId)));
  const availableIdentities = [personal, ...ofBusinesses];
  const chosen = await getActiveReseauIdentity(userId);
  return {
    availableIdentities,
    activeIdentity: availableIdentities.find((identity) => identity.id === chosen) ?? personal,
    loading: false,
  };
}

async function identityOf(business: BusinessRow, userId: string): Promise<ReseauIdentity> {
  const isOwned = business.owner_user_id === userId;
  return {
    id: business.id,
    name: business.business_name,
    isPersonal: false,
    isOwned,
    logoUri: business.logo_uri,
    canNavigate: hasGrantedPermission(await getAccess(business.id, userId), 'RESEAU_NAVIGUER'),
  };
}
