import { NavigationContainer, useRoute } from '@react-navigation/native';
import { act, render, screen } from '@testing-library/react-native';
import { type ReactNode, useEffect } from 'react';
import { Text } from 'react-native';
import { I18nProvider } from '@/i18n/I18nProvider';
import { followAccess } from '@/services/accounts/access';
import type { PermissionCode } from '@/services/accounts/permissionCodes';
import { cacheBusinessPermissions } from '@/services/accounts/permissions';
import { SessionProvider, useSessionOptional, useSetSession } from '@/services/accounts/session';
import { SorimoConfirmProvider } from '@/ui/confirm';
import { AubeThemeProvider } from '@/ui/theme';
import { createShop, emptyDatabase, hire, holdDatabase } from '../../tests/support/database';
import { press } from '../../tests/support/screen';
import { ActivationNavigator } from './ActivationNavigator';
import { navigationRef } from './navigationRef';
import type { RouteName } from './params';
import { routes } from './routes';
import type { Route } from './routes/route';

jest.mock(
  'react-native-safe-area-context',
  () => require('react-native-safe-area-context/jest/mock').default,
);

/** Which route can't be drawn. */
let broken: string | null = null;

/** How often a screen was opened anew. */
let mounts = 0;

/** In place of every screen: its name, or nothing but a failure. */
function MockScreen() {
  const { name } = useRoute();
  useEffect(() => {
    mounts++;
  }, []);
  if (name === broken) throw new Error(`${name} is broken`);
  return <Text>{`Screen ${name}`}</Text>;
}

jest.mock('./routes', () => {
  const real = jest.requireActual('./routes');
  const replaced = (route: Route) =>
    'right' in route ? { ...route, screen: () => MockScreen } : () => MockScreen;
  const entries = Object.entries(real.routes as Record<string, Route>);
  return { ...real, routes: Object.fromEntries(entries.map(([name, route]) => [name, replaced(route)])) };
});

const names = Object.keys(routes) as RouteName[];

/** Who may open what; all other screens are for everybody. */
const RIGHTS: Partial<Record<RouteName, PermissionCode[]>> = {
  AdviceCenter: ['CONSEIL_GERER'],
  ArticleBatch: ['REAPPRO_GERER'],
  ReapproEntry: ['REAPPRO_GERER'],
  Quotes: ['DEVIS_GERER'],
  QuoteForm: ['DEVIS_GERER'],
  QuoteDetail: ['DEVIS_GERER'],
  Certification: ['RESEAU_REFERENCER'],
  InviteEmployee: ['ACCES_GERER'],
  InviteEmployeeForm: ['ACCES_GERER'],
  EmployeeProfile: ['ACCES_GERER'],
  EditEmployeeRole: ['ACCES_GERER'],
  CommissionProgramManage: ['ACCES_GERER'],
  BoutiqueManage: ['BOUTIQUE_GERER'],
  StartupBudgets: ['SOLDES_VOIR', 'RESEAU_ACHETER'],
  StartupBudgetAchat: ['RESEAU_ACHETER'],
  BusinessBalance: ['SOLDES_VOIR'],
  RetirerSolde: ['TRESORERIE_GERER'],
};
const ALL_RIGHTS = [...new Set(Object.values(RIGHTS).flat())];

function Employee({ permissions, children }: { permissions: string[]; children: ReactNode }) {
  const setSession = useSetSession();
  useEffect(() => {
    setSession({ ...open, currency: 'XOF', role: 'SELLER', isOwner: false, permissions });
  }, [permissions]);
  return useSessionOptional() && children;
}

let open = { businessId: 'shop', userId: 'seller' };

async function go(name: RouteName, permissions: string[] = ALL_RIGHTS, params?: object) {
  render(
    <SessionProvider>
      <Employee permissions={permissions}>
        <SorimoConfirmProvider>
          <I18nProvider>
            <AubeThemeProvider>
              <NavigationContainer ref={navigationRef}>
                <ActivationNavigator />
              </NavigationContainer>
            </AubeThemeProvider>
          </I18nProvider>
        </SorimoConfirmProvider>
      </Employee>
    </SessionProvider>,
  );
  await act(async () => navigationRef.navigate({ name, params } as never));
}

const isOpen = (name: RouteName) => screen.queryByText(`Screen ${name}`) !== null;
const isDenied = () => screen.queryByRole('header', { name: 'Accès non autorisé' }) !== null;

test.each(names)('%s opens for those who have its right, and for nobody else', async (name) => {
  const needed: string[] = RIGHTS[name] ?? [];
  await go(name, needed.length > 0 ? ALL_RIGHTS.filter((right) => !needed.includes(right)) : []);
  expect([isOpen(name), isDenied()]).toEqual(needed.length > 0 ? [false, true] : [true, false]);
  for (const right of needed) {
    screen.unmount();
    await go(name, [right]);
    expect([isOpen(name), isDenied()]).toEqual([true, false]);
  }
});

test('the right counts in the business that the screen is about; until it is read, nothing is said', async () => {
  await emptyDatabase();
  const other = await createShop();
  const userId = await hire(other, '+22890112244');
  await cacheBusinessPermissions(other.businessId, userId, {
    isOwner: false,
    permissions: ['RESEAU_REFERENCER'],
  });
  open = { businessId: 'shop', userId };
  const letGo = await holdDatabase();
  await go('Certification', [], { businessId: other.businessId, userId });
  expect([isOpen('Certification'), isDenied()]).toEqual([false, false]);
  await letGo();
  expect(await screen.findByText('Screen Certification')).toBeTruthy();
});

test('an open screen goes when its right does, and with no other', async () => {
  await emptyDatabase();
  const shop = await createShop();
  const userId = await hire(shop, '+22890112244');
  open = { ...shop, userId };
  const grant = (permissions: string[]) =>
    act(() =>
      followAccess(shop.businessId, userId, () =>
        cacheBusinessPermissions(shop.businessId, userId, { isOwner: false, permissions }),
      ),
    );
  await grant(['DEVIS_GERER', 'SOLDES_VOIR']);
  await go('QuoteForm', ['DEVIS_GERER', 'SOLDES_VOIR']);
  mounts = 0;
  await grant(['DEVIS_GERER']);
  expect([isOpen('QuoteForm'), mounts]).toEqual([true, 0]);
  await grant(['SOLDES_VOIR']);
  expect([isOpen('QuoteForm'), isDenied()]).toEqual([false, true]);
});

describe('a screen that can’t be drawn', () => {
  const quiet = () => jest.spyOn(console, 'error').mockImplementation(() => {});
  beforeEach(quiet);
  afterEach(() => {
    broken = null;
    jest.restoreAllMocks();
  });

  test.each(names)('%s says so, and leaves the way back', async (name) => {
    broken = name;
    await go(name);
    expect(screen.getByText("Cette page n'a pas pu s'afficher.")).toBeTruthy();
    await press('Réessayer');
    expect(screen.getByText("Cette page n'a pas pu s'afficher.")).toBeTruthy();
    if (name === 'Bootstrap') broken = null;
    await press('Retour');
    expect(isOpen('Bootstrap')).toBe(true);
  });

  test('is drawn again once it can be', async () => {
    broken = 'Debts';
    await go('Debts');
    broken = null;
    await press('Réessayer');
    expect(isOpen('Debts')).toBe(true);
  });

  test('is drawn anew for something else', async () => {
    broken = 'Debts';
    await go('Debts');
    broken = null;
    await act(async () => navigationRef.navigate({ name: 'Debts', params: { filter: 'late' } } as never));
    expect(isOpen('Debts')).toBe(true);
  });
});
