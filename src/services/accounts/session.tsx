import { createContext, type ReactNode, useContext, useEffect, useState } from 'react';
import { isOver, onAccessNews } from './access';
import type { PermissionCode } from './permissionCodes';
import { type EffectivePermissions, hasGrantedPermission } from './permissions';

/** Who acts for which business while the app runs, with its currency and the rights that they have there now. */
export interface Session extends EffectivePermissions {
  businessId: string;
  userId: string;
  currency: string;
  role: string | null;
  /** Of the business, else of the person. */
  phoneNumber?: string | null;
}

interface SessionHolder {
  session: Session | null;
  setSession: (session: Session | null) => void;
}

const SessionContext = createContext<SessionHolder | null>(null);

export function SessionProvider({ children }: { children: ReactNode }) {
  const [session, setSession] = useState<Session | null>(null);
  useEffect(
    () =>
      onAccessNews(({ businessId, userId, access }) => {
        // Whoever has lost the access reads that first: without a role, a session would allow everything.
        if (isOver(access)) return;
        setSession((open) =>
          open?.businessId === businessId && open.userId === userId
            ? { ...open, ...access, currency: access.currency ?? open.currency }
            : open,
        );
      }),
    [],
  );
  return <SessionContext value={{ session, setSession }}>{children}</SessionContext>;
}

export const useSessionOptional = (): Session | null => useContext(SessionContext)?.session ?? null;

export function useSession(): Session {
  const session = useSessionOptional();
  if (!session) {
    throw new Error(
      'useSession() appelé hors session active — écran de la barre de navigation atteint avant connexion.',
    );
  }
  return session;
}

export function useSetSession(): (session: Session) => void {
  const holder = useContext(SessionContext);
  if (!holder) throw new Error('useSetSession() appelé hors de <SessionProvider>.');
  return holder.setSession;
}

export function useClearSession(): () => void {
  const holder = useContext(SessionContext);
  if (!holder) throw new Error('useClearSession() appelé hors de <SessionProvider>.');
  return () => holder.setSession(null);
}

/** Whether the session may do what the server's permission code names; an owner may do everything. */
export const hasPermission = (session: Session | null, code: PermissionCode): boolean =>
  hasGrantedPermission(session, code);
